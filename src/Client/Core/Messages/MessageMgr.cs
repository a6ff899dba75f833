using System.Buffers.Binary;
using System.Net.Sockets;

namespace Common;

public delegate void OnReceiveFunc(IMessage answer);

/// <summary>
/// The message bus: sends to the game server, and hands what arrives to the handlers of its class. A listener (an object or a text)
/// holds one handler for each class. Handlers may register and unregister freely; one that throws ends that message's dispatch.
/// Main thread only.
/// </summary>
public static partial class MessageMgr
{
    /// <summary>What was given to <see cref="Send"/>, by the class of the answer.</summary>
    static readonly Dictionary<Type, OnReceiveFunc> callbacks = [];

    static readonly Dictionary<Type, ListenerTable<Hook>> msgHooks = [];
    static readonly CodedOutputStream writer = new();
    static readonly CodedInputStream reader = new([]);

    /// <summary>Sees every message, with its class, before the handlers do.</summary>
    public static event Action<Type, IMessage>? OnBeforeNotify;

    /// <summary>Is told of every message in both directions, while somebody wants a log.</summary>
    public static Action<string, IMessage>? Trace { get; set; }

    /// <summary>Forgets every handler and starts to listen to the receive queue.</summary>
    public static void Init()
    {
        msgHooks.Clear();
        ForgetRequests();
        NetMsgMgr.AddListener("HotMsgListener", OnNetMsg);
    }

    /// <summary>Connects, and forgets the callbacks of the requests sent so far.</summary>
    public static void ConnectGate(string ip, int port, Action<SocketError>? callback)
    {
        callbacks.Clear();
        ForgetRequests();
        GameServer.DoConnect(ip, port, callback);
    }

    /// <summary>While the connection is down the message is dropped.</summary>
    /// <param name="func">Gets every answer to requests of that class, until another replaces it.</param>
    public static void Send(IMessage msg, OnReceiveFunc? func = null)
    {
        if (GameConfig.IsLoading) BILogInfo.UpdateMsgInfo($" send {GetMsgName(msg, bFullName: true)} ");
        Trace?.Invoke("send", msg);
        var body = msg.ToBody(writer);
        if (msg is IRequest request)
        {
            if (func != null) callbacks[request.Answer] = func;
            if (GameServer.IsConnected) NoteRequest(request.Answer, body.ToArray());
        }

        GameServer.Send(body, BinaryPrimitives.ReadUInt32LittleEndian(body));
    }

    /// <summary>Registering again replaces the listener's handler. During a dispatch it counts from the next message on.</summary>
    /// <param name="silentRefusal">
    /// While this listener is there, a refusal brings no toast: the player didn't ask for anything, or is told in another way.
    /// </param>
    public static void RegisterMsg<T>(object listener, Action<T> hook, bool silentRefusal = false) where T : IMessage =>
        msgHooks.GetOrAdd(typeof(T)).Set(listener, Hook.For(hook, silentRefusal));

    /// <summary>
    /// Whether a listener of that class wants no toast for a refusal, or whoever has asked for the answer that comes now.
    /// </summary>
    public static bool IsRefusalSilent(Type msgId)
    {
        if (msgHooks.TryGetValue(msgId, out var table) && Array.Exists(table.Snapshot, entry => entry.Value.SilentRefusal))
            return true;

        return waitingAskers.TryGetValue(msgId, out var waiting) && waiting.TryPeek(out var asker) && asker.SilentRefusal;
    }

    /// <summary>The handler still gets a message that is being dispatched, but no further one.</summary>
    public static void UnregisterMsg<T>(object listener) where T : IMessage => UnregisterMsg(listener, typeof(T));

    public static void UnregisterMsg(object listener, Type? type)
    {
        if (type != null) msgHooks.GetValueOrDefault(type)?.Remove(listener);
    }

    /// <summary>Removes the listener from every class at once: it doesn't even get the message that is being dispatched.</summary>
    public static void UnregisterMsg(object listener)
    {
        foreach (var table in msgHooks.Values) table.Remove(listener)?.Handle = null;
    }

    /// <summary>Dispatches a message as if it had arrived.</summary>
    public static void Notify(Type msgId, IMessage msg)
    {
        Trace?.Invoke("receive", msg);
        NoteAnswer(msgId);
        OnBeforeNotify?.Invoke(msgId, msg);

        // Not sooner, since the toast of a refusal depends on him, and not later, since a handler may ask anew.
        var asker = TakeAsker(msgId);
        if (msgHooks.TryGetValue(msgId, out var table))
        {
            foreach (var (_, hook) in table.Snapshot)
                hook.Handle?.Invoke(msg);
        }

        asker?.Handle?.Invoke(msg);
        callbacks.GetValueOrDefault(msgId)?.Invoke(msg);
    }

    /// <summary>False for an id that no message has. A body that doesn't decode is logged and dropped.</summary>
    public static bool OnNetMsg(NetMsgData rawMsgData)
    {
        if (!PType.MsgIDType.TryGetValue(rawMsgData.MsgID, out var type))
        {
            D.Error("收到未知的消息{0}", rawMsgData.MsgID);
            return false;
        }

        if (GameConfig.IsLoading) BILogInfo.UpdateMsgInfo($" recieve {type.FullName} ");
        if (BytesToMsg(rawMsgData.Body) is { } message) Notify(type, message);
        return true;
    }

    public static string GetMsgName(IMessage msg, bool bFullName = false) => bFullName ? msg.GetType().FullName! : msg.GetType().Name;

    /// <summary>The frame body: the id, then the encoding.</summary>
    public static byte[] MsgToBytes(IMessage msg) => msg.ToBody(writer).ToArray();

    /// <summary>The message in a frame body; null, and logged, if it is broken.</summary>
    public static IMessage? BytesToMsg(byte[] body)
    {
        try
        {
            return Messages.FromBody(body, reader);
        }
        catch (InvalidProtocolBufferException e)
        {
            LogBroken(e);
            return null;
        }
    }

    /// <summary>Reads a bare encoding, without an id. If it is broken, that is logged and the message is as far as it was read.</summary>
    public static T BytesToMsgByType<T>(Func<T> Create, byte[] bytes) where T : IMessage
    {
        var message = Create();
        try
        {
            message.Decode(new CodedInputStream(bytes));
        }
        catch (InvalidProtocolBufferException e)
        {
            LogBroken(e);
        }

        return message;
    }

    static void LogBroken(Exception e) => D.Error($"[MessageMgr] Runtime Error: {e.Message}\r\n{e.StackTrace}");

    /// <summary>Shared with a dispatch under way, so that a handler can be taken out of that too.</summary>
    sealed class Hook
    {
        public Action<IMessage>? Handle;
        public bool SilentRefusal;

        public static Hook For<T>(Action<T> handle, bool silentRefusal) where T : IMessage =>
            new() { Handle = message => handle((T)message), SilentRefusal = silentRefusal };
    }
}
