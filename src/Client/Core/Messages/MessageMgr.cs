using System.Buffers.Binary;
using System.Net.Sockets;

namespace Common;

public delegate void OnReceiveFunc(IMessage answer);

/// <summary>
/// The message bus. Sends messages to the game server and dispatches received ones to the handlers of their type. A listener (an object or
/// a string) has one handler per type. Handlers can register and unregister at any time. If one throws, the remaining handlers don't get
/// that message. Main thread only.
/// </summary>
public static partial class MessageMgr
{
    /// <summary>Callbacks passed to <see cref="Send"/>, by type of answer.</summary>
    static readonly Dictionary<Type, OnReceiveFunc> callbacks = [];

    static readonly Dictionary<Type, ListenerTable<Hook>> msgHooks = [];
    static readonly CodedOutputStream writer = new();
    static readonly CodedInputStream reader = new([]);

    /// <summary>Raised for every received message, with its type, before the handlers are called.</summary>
    public static event Action<Type, IMessage>? OnBeforeNotify;

    /// <summary>If set, called for every message that is sent or received, for logging.</summary>
    public static Action<string, IMessage>? Trace { get; set; }

    /// <summary>Removes all handlers and starts to process the receive queue.</summary>
    public static void Init()
    {
        msgHooks.Clear();
        ClearRequests();
        NetMsgMgr.AddListener("HotMsgListener", OnNetMsg);
    }

    /// <summary>Connects to the server. Drops the callbacks of earlier requests.</summary>
    public static void ConnectGate(string ip, int port, Action<SocketError>? callback)
    {
        callbacks.Clear();
        ClearRequests();
        GameServer.DoConnect(ip, port, callback);
    }

    /// <summary>Messages are dropped while there is no connection.</summary>
    /// <param name="func">Called for every answer to this type of request, until it is replaced or a new connection is made.</param>
    public static void Send(IMessage msg, OnReceiveFunc? func = null)
    {
        if (GameConfig.IsLoading) BILogInfo.UpdateMsgInfo($" send {GetMsgName(msg, bFullName: true)} ");
        Trace?.Invoke("send", msg);
        var body = msg.ToBody(writer);
        if (msg is IRequest request)
        {
            if (func != null) callbacks[request.Answer] = func;
            if (GameServer.IsConnected) TrackRequest(request.Answer, body.ToArray());
        }

        GameServer.Send(body, BinaryPrimitives.ReadUInt32LittleEndian(body));
    }

    /// <summary>Registering again replaces the listener's handler. During a dispatch, this takes effect with the next message.</summary>
    /// <param name="silentRefusal">
    /// Whether to suppress the toast for refusals, because the player didn't trigger the request or is informed in another way.
    /// </param>
    public static void RegisterMsg<T>(object listener, Action<T> hook, bool silentRefusal = false) where T : IMessage =>
        msgHooks.GetOrAdd(typeof(T)).Set(listener, Hook.For(hook, silentRefusal));

    /// <summary>
    /// Whether to suppress the toast for a refusal, because a listener of this type or the sender of the request asked for that.
    /// </summary>
    public static bool IsRefusalSilent(Type msgId)
    {
        if (msgHooks.TryGetValue(msgId, out var table) && Array.Exists(table.Snapshot, entry => entry.Value.SilentRefusal))
            return true;

        return pendingCallbacks.TryGetValue(msgId, out var waiting) && waiting.TryPeek(out var asker) && asker.SilentRefusal;
    }

    /// <summary>If a message is currently being dispatched, the handler still receives it.</summary>
    public static void UnregisterMsg<T>(object listener) where T : IMessage => UnregisterMsg(listener, typeof(T));

    public static void UnregisterMsg(object listener, Type? type)
    {
        if (type != null) msgHooks.GetValueOrDefault(type)?.Remove(listener);
    }

    /// <summary>Removes the listener for all message types. Takes effect immediately, even for a message being dispatched.</summary>
    public static void UnregisterMsg(object listener)
    {
        foreach (var table in msgHooks.Values) table.Remove(listener)?.Handle = null;
    }

    /// <summary>Dispatches a message as if it had been received.</summary>
    public static void Notify(Type msgId, IMessage msg)
    {
        Trace?.Invoke("receive", msg);
        TrackAnswer(msgId);
        OnBeforeNotify?.Invoke(msgId, msg);

        // Must come after the event, whose refusal toast depends on the sender, and before the handlers, which may send requests.
        var asker = DequeueCallback(msgId);
        if (msgHooks.TryGetValue(msgId, out var table))
        {
            foreach (var (_, hook) in table.Snapshot)
                hook.Handle?.Invoke(msg);
        }

        asker?.Handle?.Invoke(msg);
        callbacks.GetValueOrDefault(msgId)?.Invoke(msg);
    }

    /// <summary>Returns false for an unknown message id. A message that can't be decoded is logged and dropped.</summary>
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

    /// <summary>Returns the frame body: the message id followed by the encoded message.</summary>
    public static byte[] MsgToBytes(IMessage msg) => msg.ToBody(writer).ToArray();

    /// <summary>Decodes the message in a frame body. If it is corrupt, logs an error and returns null.</summary>
    public static IMessage? BytesToMsg(byte[] body)
    {
        try
        {
            return Messages.FromBody(body, reader);
        }
        catch (InvalidProtocolBufferException e)
        {
            LogDecodeError(e);
            return null;
        }
    }

    /// <summary>Decodes a message without an id. If it is corrupt, logs an error and returns what could be decoded.</summary>
    public static T BytesToMsgByType<T>(Func<T> Create, byte[] bytes) where T : IMessage
    {
        var message = Create();
        try
        {
            message.Decode(new CodedInputStream(bytes));
        }
        catch (InvalidProtocolBufferException e)
        {
            LogDecodeError(e);
        }

        return message;
    }

    static void LogDecodeError(Exception e) => D.Error($"[MessageMgr] Runtime Error: {e.Message}\r\n{e.StackTrace}");

    /// <summary>Shared with the current dispatch, so that a handler can be removed from that as well.</summary>
    sealed class Hook
    {
        public Action<IMessage>? Handle;
        public bool SilentRefusal;

        public static Hook For<T>(Action<T> handle, bool silentRefusal) where T : IMessage =>
            new() { Handle = message => handle((T)message), SilentRefusal = silentRefusal };
    }
}
