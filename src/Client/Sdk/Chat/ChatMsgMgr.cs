using System.Collections.Concurrent;
using System.Xml.Linq;

namespace Plorn.Chat;

/// <summary>Carries what the network threads have received to the main thread, in portions that no frame notices.</summary>
sealed class ChatMsgMgr(Action<XElement> handle)
{
    const int MAX_INVOKE_COUNT = 50;

    /// <summary>In seconds.</summary>
    const float MAX_INVOKE_TIME = .025f;

    readonly ConcurrentQueue<XElement> netMsgQueue = [];

    /// <summary>May be called on any thread.</summary>
    public void AddMsg(XElement stanza) => netMsgQueue.Enqueue(stanza);

    public void DrainQueue()
    {
        float start = Clock.RealTime;
        for (int count = 0; count < MAX_INVOKE_COUNT && Clock.RealTime - start <= MAX_INVOKE_TIME; count++)
        {
            if (!netMsgQueue.TryDequeue(out var stanza)) return;

            handle(stanza);
        }
    }

    public void Clear() => netMsgQueue.Clear();
}
