using System.Collections.Concurrent;
using System.Xml.Linq;

namespace Plorn.Chat;

/// <summary>Passes stanzas from the network threads to the main thread. Limits how many are handled per frame.</summary>
sealed class ChatMsgMgr(Action<XElement> handle)
{
    const int MAX_INVOKE_COUNT = 50;

    /// <summary>In seconds.</summary>
    const float MAX_INVOKE_TIME = .025f;

    readonly ConcurrentQueue<XElement> netMsgQueue = [];

    /// <summary>Can be called from any thread.</summary>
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
