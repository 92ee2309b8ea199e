/*
 * Renders clips into device buffers on one worker thread. Add queues a clip and wakes the worker;
 * Work takes it, renders it and leaves the buffer where TakeFilled picks it up. One mutex guards
 * the orders, the results and the end flag, while Fill takes no lock and may run on the caller's
 * thread as well.
 */
#include "platform/sound/speakers/BufferFiller.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alext.h>

#include <algorithm>
#include <exception>
#include <utility>

#include "platform/log/Log.h"

// The thread is the last member, so all that Work uses exists before it starts.
BufferFiller::BufferFiller(ALCcontext* context) : thread([this, context] { Work(context); }) {}

BufferFiller::~BufferFiller() {
    {
        const std::lock_guard lock(mutex);
        ends = true;
    }
    changed.notify_one();
    thread.join();
}

void BufferFiller::Add(Clip clip) {
    {
        const std::lock_guard lock(mutex);
        orders.push_back(std::move(clip));
    }
    changed.notify_one();
}

std::vector<BufferFiller::Filled> BufferFiller::TakeFilled() {
    const std::lock_guard lock(mutex);
    return std::exchange(filled, {});
}

unsigned BufferFiller::Fill(const SoundClip& clip) {
    unsigned buffer = 0;
    alGenBuffers(1, &buffer);
    try {
        const std::vector<int16_t> samples = clip.Render();
        alBufferData(buffer, AL_FORMAT_MONO16, samples.data(),
                     static_cast<int>(samples.size() * sizeof(int16_t)), SoundClip::rate);
    } catch (const std::exception& error) {
        Log::Error("The sound {} can't be worked out: {}", clip.Key(), error.what());
    }
    return buffer;
}

void BufferFiller::Work(ALCcontext* context) {
    alcSetThreadContext(context);  // the game may have opened another device meanwhile
    std::unique_lock lock(mutex);
    while (true) {
        changed.wait(lock, [this] { return ends || !orders.empty(); });
        // Orders that are still waiting are dropped.
        if (ends) break;
        const auto shortest =
            std::ranges::min_element(orders, {}, [](const Clip& clip) { return clip->length; });
        Clip clip = std::move(*shortest);
        orders.erase(shortest);
        // Rendering goes on without the lock, so Add and TakeFilled need not wait for a long clip.
        lock.unlock();
        const unsigned buffer = Fill(*clip);
        lock.lock();
        filled.push_back({std::move(clip), buffer});
    }
    alcSetThreadContext(nullptr);
}
