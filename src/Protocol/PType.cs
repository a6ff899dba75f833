using System.Collections.Concurrent;
using cspb;

namespace ProtoBuf;

/// <summary>
/// The message classes by the 32-bit ids that precede messages in the wire format. Looking up anything that isn't registered throws a
/// <see cref="KeyNotFoundException"/>. Thread-safe, as client and local server share the registry.
/// </summary>
public static class PType
{
    public static readonly ConcurrentDictionary<string, uint> MsgNameID = [];
    public static readonly ConcurrentDictionary<uint, string> MsgIDName = [];
    public static readonly ConcurrentDictionary<uint, Type> MsgIDType = [];
    static readonly ConcurrentDictionary<uint, Func<IMessage>?> msgFactory = [];

    /// <summary>Classes for which servers use an id other than the hash of the name.</summary>
    static readonly Dictionary<string, uint> fixedIds = new()
    {
        [nameof(R8Quest)] = 0xBCE6F76C,
        [nameof(R8SoldierData)] = 0xC9A8A9BE,
        [nameof(R8UnionGift)] = 0x10FA1C69,
        [nameof(UnionTechR8)] = 0x5E72E5FB,
        [nameof(UnionTechDonateR8Ack)] = 0x338B1FDB,
        [nameof(R8ChestNtf)] = 0x000D8845,
        [nameof(R8QuestsNtf)] = 0x7AF4964D,
        [nameof(UnionTechDonateR8Req)] = 0x338F9480,
        [nameof(R8Soldier)] = 0x14062CAC,
        [nameof(KorvNews)] = 0x4A4870B8,
        [nameof(KorvNewsNtf)] = 0xBC483FE8,
    };

    static readonly Lock registerLock = new();
    static bool allRegistered;

    /// <summary>
    /// If set, called with each error code that is decoded from a field named <c>errCode</c>. Success isn't transmitted. The game doesn't
    /// set it.
    /// </summary>
    public static Action<ErrCode>? OnMessageGotErrorCode { get; set; }

    /// <summary>Runs the six registration tables. Only has an effect once per process.</summary>
    public static void RegisterAll()
    {
        lock (registerLock)
        {
            if (allRegistered) return;

            Hotload_ack.Initlize();
            Hotload_def.Initlize();
            Hotload_login.Initlize();
            Hotload_ntf.Initlize();
            Hotload_req.Initlize();
            Hotload_struct.Initlize();
            allRegistered = true;
        }
    }

    /// <summary>Only the short name of the type matters. A later registration replaces an earlier one. Enumerations get no id.</summary>
    public static void RegisterType(string metaName, Type type, Func<IMessage>? gen)
    {
        if (type.IsEnum) return;

        uint id = fixedIds.TryGetValue(type.Name, out uint fixedId) ? fixedId : BKDRHash(type.Name);
        MsgNameID[type.Name] = id;
        MsgIDName[id] = type.Name;
        msgFactory[id] = gen;
        MsgIDType[id] = type;
    }

    public static uint BKDRHash(string text)
    {
        uint hash = 0;
        foreach (char unit in text) hash = hash * 131 + unit;
        return hash;
    }

    public static IMessage InstantiateMsg(uint id) => msgFactory[id]!();

    public static Type MsgID2Type(uint id) => MsgIDType[id];

    /// <summary>Takes the short name: "HeartBeatReq", not "cspb.HeartBeatReq".</summary>
    public static uint MsgName2ID(string name) => MsgNameID[name];

    public static uint IdOf(IMessage message) => MsgName2ID(message.GetType().Name);
}
