#include "platform/sound/speakers/BufferFiller.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alext.h>

#include <algorithm>
#include <exception>
#include <utility>

#include "platform/log/Log.h"

BufferFiller::BufferFiller(ALCcontext* context) : thread([this, context] { Work(context); }) {}

BufferFiller::~BufferFiller() {
    {
        const std::lock_guard lock(mutex);
        ends = true;
    }
    changed.notify_one();
    thread.join();
}

void BufferFiller::Add(Order order) {
    {
        const std::lock_guard lock(mutex);
        orders.push_back(std::move(order));
    }
    changed.notify_one();
}

std::vector<BufferFiller::Order> BufferFiller::TakeFilled() {
    const std::lock_guard lock(mutex);
    return std::exchange(filled, {});
}

void BufferFiller::FillNow(unsigned buffer, const SoundClip& clip) {
    {
        const std::lock_guard lock(mutex);
        std::erase_if(orders, [&](const Order& order) { return order.buffer == buffer; });
    }
    Fill(buffer, clip);  // the other thread may be at it, too, and fill it with the same, or find it in use
}

void BufferFiller::Fill(unsigned buffer, const SoundClip& clip) {
    const std::vector<int16_t> samples = clip.Render();
    alBufferData(buffer, AL_FORMAT_MONO16, samples.data(), static_cast<int>(samples.size() * sizeof(int16_t)),
                 SoundClip::rate);
}

void BufferFiller::Work(ALCcontext* context) {
    alcSetThreadContext(context);  // the game may have opened another device meanwhile
    std::unique_lock lock(mutex);
    while (true) {
        changed.wait(lock, [this] { return ends || !orders.empty(); });
        if (ends) break;
        const auto shortest =
            std::ranges::min_element(orders, {}, [](const Order& order) { return order.clip->length; });
        Order order = std::move(*shortest);
        orders.erase(shortest);
        lock.unlock();
        try {
            Fill(order.buffer, *order.clip);
        } catch (const std::exception& error) {
            Log::Error("The sound {} can't be worked out: {}", order.clip->Key(), error.what());
        }
        lock.lock();
        filled.push_back(std::move(order));
    }
    alcSetThreadContext(nullptr);
}
