namespace Protocol.Tests;

public class BadInputTests
{
    [Theory]
    [InlineData("08", "ended unexpectedly")]
    [InlineData("22 03 0A 05 08 08 08 08 08", "ended unexpectedly")] // longer than the message around it
    [InlineData("1A FF FF FF FF 07 00", "ended unexpectedly")]
    [InlineData("1A FF FF FF FF 0F", "negative size")]
    [InlineData("08 80 80 80 80 80 80 80 80 80 80 01", "malformed varint")]
    [InlineData("08 01 00", "invalid tag")]
    [InlineData("3C", "end-group tag")]
    [InlineData("3B 44", "Started with field 7; ended with field 8")]
    [InlineData("3B 08 01", "ended unexpectedly")]
    public void Bad_bytes_fail_with_the_decode_error(string hex, string complaint) =>
        Assert.Contains(
            complaint, Assert.Throws<InvalidProtocolBufferException>(() => Messages.Parse<EntityInfo>(Samples.Bytes(hex))).Message);

    [Fact]
    public void A_duplicate_map_key_fails() =>
        Assert.Throws<InvalidProtocolBufferException>(() => Messages.Parse<ChatRoom>(Samples.Bytes("3A 02 08 01 3A 02 08 01")));

    [Fact]
    public void Messages_can_be_nested_up_to_sixty_four_levels()
    {
        // Each rally inside another one adds three levels.
        static byte[] Nested(EntityInfo innermost) => Enumerable.Range(0, 21)
            .Aggregate(innermost, (inner, _) => new EntityInfo { property = new() { rallyTroop = new() { troops = [inner] } } })
            .ToBytes();

        Messages.Parse<EntityInfo>(Nested(new() { owner = new() { ID = 1 } }));

        byte[][] tooDeep = [Nested(new() { position = new() { position = new() { X = 1 } } }), [.. Enumerable.Repeat<byte>(0x3B, 100_000)]];
        foreach (byte[] bytes in tooDeep)
        {
            Assert.Contains(
                "levels of nesting", Assert.Throws<InvalidProtocolBufferException>(() => Messages.Parse<EntityInfo>(bytes)).Message);
        }
    }

    [Fact]
    public void A_stream_is_read_only_up_to_the_size_limit() => Assert.Throws<InvalidProtocolBufferException>(
        () => new CodedInputStream(new MemoryStream(new byte[CodedInputStream.SizeLimit + 1])));

    [Fact]
    public void A_million_mutated_messages_decode_or_fail_cleanly_and_in_little_memory()
    {
        const int Workers = 4;
        var filler = new Random(1);
        var samples = Samples.Classes
            .Select(type => (Id: PType.MsgName2ID(type.Name), Bytes: Samples.Filled(type, filler, depth: 2).ToBytes()))
            .Where(sample => sample.Bytes.Length is > 0 and < 600)
            .ToArray();
        int refused = 0;

        Parallel.For(0, Workers, worker =>
        {
            var random = new Random(worker);
            var reader = new CodedInputStream([]);
            byte[] bytes = new byte[600];
            for (int i = 0; i < 1_000_000 / Workers; i++)
            {
                var sample = samples[i % samples.Length];
                sample.Bytes.CopyTo(bytes, 0);
                reader.Reset(bytes, 0, Mutate(bytes.AsSpan(0, sample.Bytes.Length), random));

                long before = GC.GetAllocatedBytesForCurrentThread();
                try
                {
                    PType.InstantiateMsg(sample.Id).Decode(reader);
                }
                catch (InvalidProtocolBufferException)
                {
                    Interlocked.Increment(ref refused);
                }

                Assert.True(GC.GetAllocatedBytesForCurrentThread() - before < 200_000);
            }
        });

        Assert.InRange(refused, 100_000, 900_000);
    }

    /// <returns>The new length.</returns>
    static int Mutate(Span<byte> bytes, Random random)
    {
        int at = random.Next(bytes.Length);
        ReadOnlySpan<byte> hugeLength = [0xFF, 0xFF, 0xFF, 0x7F];
        switch (random.Next(6))
        {
            case 0: return at;
            case 1: random.NextBytes(bytes[at..]); break;
            case 2: hugeLength.TryCopyTo(bytes[at..]); break;
            case 3: bytes[..^at].CopyTo(bytes[at..]); break;
            case 4: bytes[at] = (byte)random.Next(256); break;
            default: bytes[at] ^= (byte)(1 << random.Next(8)); break;
        }

        return bytes.Length;
    }
}
