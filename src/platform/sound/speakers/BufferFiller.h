#pragma once
#include <AL/alc.h>

#include <condition_variable>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

#include "platform/sound/SoundClip.h"

/// Works out sounds in a thread of its own, so that no frame waits for one. The shortest come first: music
/// takes longest, and is missed least. It makes their buffers, too: whoever asks the device for one while a
/// long sound is copied waits for that.
class BufferFiller {
public:
    using Clip = std::shared_ptr<const SoundClip>;
    /// A buffer of the device with what the clip sounds like.
    struct Filled {
        Clip clip;
        unsigned buffer;
    };

    explicit BufferFiller(ALCcontext* context);
    /// Waits for the one that is being worked out.
    ~BufferFiller();

    void Add(Clip clip);
    /// What was filled since the last call. So no clip ends on the other thread.
    std::vector<Filled> TakeFilled();

    /// A new buffer, at once, for somebody who can't wait.
    static unsigned Fill(const SoundClip& clip);

private:
    void Work(ALCcontext* context);

    std::mutex mutex;
    std::condition_variable changed;
    std::vector<Clip> orders;
    std::vector<Filled> filled;
    bool ends = false;
    std::thread thread;
};
