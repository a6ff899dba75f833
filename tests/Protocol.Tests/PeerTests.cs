using Google.Protobuf.Reflection;
using Peer = Google.Protobuf.MessageExtensions;

namespace Protocol.Tests;

public class PeerTests
{
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void Every_message_written_by_one_implementation_can_be_read_by_the_other(int seed)
    {
        var random = new Random(seed);
        Assert.All(Samples.Classes, type =>
        {
            var ours = Samples.Filled(type, random);
            var theirs = Samples.PeerOf(type);
            Peer.MergeFrom(theirs, ours.ToBytes());
            AssertSame(ours, theirs);

            // Decodes into an instance that already has values, to check that decoding resets every field.
            var back = Samples.Filled(type, random, depth: 1);
            back.Decode(new CodedInputStream(Peer.ToByteArray(theirs)));
            AssertSame(back, theirs);
        });
    }

    static void AssertSame(object? ours, object? theirs)
    {
        switch (theirs)
        {
            case Google.Protobuf.IMessage message:
                foreach (FieldDescriptor field in message.Descriptor.Fields.InDeclarationOrder())
                    AssertSame(ours!.GetType().GetProperty(field.Name)!.GetValue(ours), field.Accessor.GetValue(message));
                break;
            case IDictionary map:
                Assert.Equal(map.Count, ((IDictionary)ours!).Count);
                foreach (object key in map.Keys) AssertSame(((IDictionary)ours)[key], map[key]);
                break;
            case IList list:
                Assert.Equal(list.Count, ((IList)ours!).Count);
                for (int i = 0; i < list.Count; i++) AssertSame(((IList)ours)[i], list[i]);
                break;
            case Enum:
                Assert.Equal((int)theirs, (int)ours!);
                break;
            default:
                Assert.Equal(theirs, ours);
                break;
        }
    }
}
