#pragma once
#include <AL/alc.h>

#include <condition_variable>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

#include "platform/sound/SoundClip.h"

/// Works out sounds in a thread of its own, so that no frame waits for one. The shortest come first: music
/// takes longest, and is missed least.
class BufferFiller {
public:
    /// A buffer of the device, and what is to be in it.
    struct Order {
        std::shared_ptr<const SoundClip> clip;
        unsigned buffer;
    };

    explicit BufferFiller(ALCcontext* context);
    /// Waits for the one that is being worked out.
    ~BufferFiller();

    void Add(Order order);
    /// What was filled since the last call. So no clip ends on the other thread.
    std::vector<Order> TakeFilled();

    /// At once, for somebody who can't wait.
    void FillNow(unsigned buffer, const SoundClip& clip);
    static void Fill(unsigned buffer, const SoundClip& clip);

private:
    void Work(ALCcontext* context);

    std::mutex mutex;
    std::condition_variable changed;
    std::vector<Order> orders, filled;
    bool ends = false;
    std::thread thread;
};
