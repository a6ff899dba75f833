using System.Buffers;
using BenchmarkDotNet.Attributes;
using BenchmarkDotNet.Configs;
using cspb;
using ProtoBuf;
using Peer = Google.Protobuf.MessageExtensions;

namespace Benchmarks;

/// <summary>
/// Our messages compared with the classes of the standard compiler for the same schemas. Both write to a reused buffer and read the same
/// bytes.
/// </summary>
[GroupBenchmarksBy(BenchmarkLogicalGroupRule.ByCategory, BenchmarkLogicalGroupRule.ByParams)]
public class ProtocolBenchmarks
{
    readonly CodedOutputStream writer = new();
    readonly CodedInputStream reader = new([]);
    readonly ArrayBufferWriter<byte> peerBuffer = new();
    IMessage ours = null!;
    Google.Protobuf.IMessage theirs = null!;
    Google.Protobuf.MessageParser parser = null!;
    byte[] bytes = [];
    uint id;

    [Params("login", "city", "map")]
    public string Message { get; set; } = "";

    [GlobalSetup]
    public void Prepare()
    {
        PType.RegisterAll();
        (ours, parser) = Message switch
        {
            "login" => (Login(), Cspb.LoginAck.Parser),
            "city" => (City(), Cspb.CityAck.Parser),
            _ => ((IMessage, Google.Protobuf.MessageParser))(Map(), Cspb.EntitiesNtf.Parser),
        };
        id = PType.IdOf(ours);
        bytes = ours.ToBytes();
        theirs = parser.ParseFrom(bytes);
    }

    [Benchmark(Baseline = true), BenchmarkCategory("encode")]
    public int PeerEncode()
    {
        peerBuffer.ResetWrittenCount();
        Peer.WriteTo(theirs, peerBuffer);
        return peerBuffer.WrittenCount;
    }

    [Benchmark, BenchmarkCategory("encode")]
    public int Encode()
    {
        writer.Reset();
        ours.Encode(writer);
        return writer.Written.Length;
    }

    [Benchmark(Baseline = true), BenchmarkCategory("decode")]
    public object PeerDecode() => parser.ParseFrom(bytes.AsSpan());

    [Benchmark, BenchmarkCategory("decode")]
    public object Decode()
    {
        var message = PType.InstantiateMsg(id);
        reader.Reset(bytes, 0, bytes.Length);
        message.Decode(reader);
        return message;
    }

    static LoginAck Login() => new()
    {
        playerID = 100_001,
        sessionId = 1_900_000_000_000,
        serverId = 1,
        city = new() { cityID = 100_001, coord = new() { X = 350_000, Z = 420_000 }, armor = 5 },
        playerInfo = new()
        {
            freeChangeNameTimes = 1,
            unifyInfo = new()
            {
                ID = 100_001, level = 12, cityLevel = 9, unionID = 4711, unionNickName = "PAP", unionName = "Paper Tigers",
                head = new() { name = "Marigold", avatarCfgID = 3, frame = 1 },
                powers = [.. Enumerable.Range(1, 6).Select(kind => new Power { cfgID = kind, val = kind * 12_345 })],
            },
        },
    };

    static CityAck City() => new()
    {
        city = new()
        {
            unlockedDomain = [1, 2, 3],
            buildings = [.. Enumerable.Range(1, 60).Select(i =>
                new Building { ID = 9_000_000 + i, configID = 12_110_000 + i, level = i % 25, position = new() { x = i, z = 60 - i } })],
        },
    };

    static EntitiesNtf Map() => new() { timestamp = 1_900_000_000_000, entities = [.. Enumerable.Range(1, 200).Select(Entity)] };

    /// <summary>Alternates between cities and marching troops.</summary>
    static EntityInfo Entity(int i)
    {
        var place = new Coord { X = i * 3100, Z = i * 1700 };
        bool isCity = i % 2 == 0;
        return new EntityInfo
        {
            ID = 5_000_000 + i,
            type = isCity ? MapUnitPlayerCity : MapUnitPlayerTroop,
            owner = new()
            {
                ID = 100_000 + i,
                type = OwnerTypePlayerOwner,
                name = $"Player {i}",
                unionNickName = "PAP",
                unionID = 4711,
            },
            position = new()
            {
                position = place,
                move = isCity
                    ? null
                    : new() { startCoord = place, startTime = 1_900_000_000_000, path = [new() { endCoord = place, speed = 2.5f }] },
            },
            property = isCity
                ? new() { mapCity = new() { playerID = 100_000 + i, name = $"Player {i}", level = 9 } }
                : new() { troop = new() { power = 5400, soldiers = [new() { cfgID = 10_005, curNum = 800, maxNum = 1000 }] } },
        };
    }
}
