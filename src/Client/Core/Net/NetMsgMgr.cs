using System.Buffers.Binary;
using System.Diagnostics;
using Helper;

namespace Skeln;

/// <summary>A received frame body, which contains the message id and the message.</summary>
public readonly record struct NetMsgData(uint MsgID, byte[] Body)
{
    public const int BuffLengthSize = 4;
    public const int MsgIDSize = 4;
    public const int HeadSize = 4;

    /// <summary>Creates a stream over the whole body, positioned after the id. Use <see cref="Body"/> to avoid the allocation.</summary>
    public MemoryStream Buff => new(Body, 0, Body.Length, writable: false, publiclyVisible: true) { Position = MsgIDSize };

    public static byte[] MakeByte(uint msgID, ReadOnlySpan<byte> rawData) => [.. NetHelper.ToBytes((int)msgID), .. rawData];

    /// <summary>Throws if the body is too short for an id.</summary>
    public static NetMsgData FromByte(byte[] bytes) => new(BinaryPrimitives.ReadUInt32LittleEndian(bytes), bytes);

    public override string ToString() => $"\nMsgID = {MsgID}\nBuff = \n{NetUtils.ByteArray2String(Body, 16)}";
}

/// <summary>Queues messages from the receiving thread for the main thread.</summary>
public static class NetMsgMgr
{
    public const int MAX_INVOKE_COUNT = 50;

    /// <summary>In milliseconds.</summary>
    public const int MAX_INVOKE_TICK = 25;

    static readonly Queue<NetMsgData> netMsgQueue = [];
    static readonly OrderedDictionary<string, Func<NetMsgData, bool>> netMsgListener = [];

    /// <summary>
    /// Listeners are called in order until one returns true. Adding a listener with an existing name replaces the old one.
    /// </summary>
    public static void AddListener(string name, Func<NetMsgData, bool> callback) => netMsgListener[name] = callback;

    public static void RemoveListener(string name) => netMsgListener.Remove(name);

    /// <summary>Can be called from any thread.</summary>
    public static void AddMsg(NetMsgData data)
    {
        lock (netMsgQueue) netMsgQueue.Enqueue(data);
    }

    public static int GetMsgQueueSize() => netMsgQueue.Count;

    public static void ClearMsgQueue()
    {
        lock (netMsgQueue) netMsgQueue.Clear();
    }

    /// <summary>Dispatches as many messages as fit into one frame. The rest wait for the next one.</summary>
    public static void Update()
    {
        long start = Stopwatch.GetTimestamp();
        for (int count = 0; count < MAX_INVOKE_COUNT; count++)
        {
            bool isTimeUp = Stopwatch.GetElapsedTime(start).TotalMilliseconds > MAX_INVOKE_TICK;
            if (isTimeUp || !TryDequeue(out var next)) return;

            InvokeRecvHook(next);
        }
    }

    static bool TryDequeue(out NetMsgData data)
    {
        lock (netMsgQueue) return netMsgQueue.TryDequeue(out data);
    }

    static void InvokeRecvHook(NetMsgData data)
    {
        for (int i = 0; i < netMsgListener.Count; i++)
        {
            var (name, listener) = netMsgListener.GetAt(i);
            try
            {
                if (listener(data)) return;
            }
            catch (Exception error)
            {
                D.Error("[NetMgsMgr] Msg 回调异常，hook = {0}\n, error = {1}\n, stack = {2}", name, error.Message, error.StackTrace);
            }
        }
    }
}
