using System.Collections.Immutable;
using System.Reflection;
using System.Reflection.Emit;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;
using ProtoBuf;

namespace Testing;

/// <summary>
/// Compares the compiled client and server: the client must not send requests that the server doesn't handle, nor read fields that the
/// server never sets. Exceptions are listed in wiring.tsv, each line with a reason, a tab, and the names it applies to.
/// </summary>
public sealed class WiringTests
{
    const BindingFlags everything =
        BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.Static | BindingFlags.DeclaredOnly;

    static readonly Assembly protocol = typeof(cspb.HeartBeatReq).Assembly;

    /// <summary>Success is 0, which needn't be set.</summary>
    static readonly string[] codes = ["err", "errCode"];

    static readonly Dictionary<short, OpCode> instructions = typeof(OpCodes).GetFields().Select(field => (OpCode)field.GetValue(null)!)
        .ToDictionary(code => code.Value);

    [Fact]
    public void Every_message_sent_or_read_by_one_side_is_handled_by_the_other()
    {
        var client = CallsOf("Client.dll");
        var server = CallsOf("LocalServer.dll");
        var sent = client.Where(call => call.Member == ".ctor").Select(call => call.Type).Where(type => type.EndsWith("Req")).ToHashSet();
        var answered = typeof(LocalServer.LocalHost).Assembly.GetTypes().SelectMany(type => type.GetMethods(everything))
            .SelectMany(method => method.GetParameters())
            .Select(parameter => parameter.ParameterType.Name).ToHashSet();
        var made = server.Where(call => call.Member == ".ctor").Select(call => call.Type).ToHashSet();

        List<string> found = [.. sent.Except(answered)];
        foreach (var type in protocol.GetTypes().Where(type => type.IsAssignableTo(typeof(IMessage)) && !type.Name.EndsWith("Req")))
        {
            var read = type.GetProperties().Where(property => property.CanWrite && client.Contains((type.Name, $"get_{property.Name}"))
                && !client.Contains((type.Name, $"set_{property.Name}"))).Select(property => property.Name)
                .Except(codes).ToArray();
            if (read is []) continue;

            if (made.Contains(type.Name))
            {
                found.AddRange(read.Where(name => !server.Contains((type.Name, $"set_{name}")) && !IsFilledInPlace(type, name))
                    .Select(name => $"{type.Name}.{name}"));
            }
            else if (!client.Contains((type.Name, ".ctor")) && (type.Name.EndsWith("Ntf") || type.Name.EndsWith("Ack")))
                found.Add(type.Name);
        }

        string[] meant = [.. File.ReadLines(Path.Combine(Repo.Root, "tests", "Play.Tests", "Login", "wiring.tsv"))
            .SelectMany(line => line.Split('\t')[1].Split(' '))];
        Assert.Equal(meant.Order(StringComparer.Ordinal), found.Order(StringComparer.Ordinal));

        // Lists and nested records are created with their message, and filled afterwards.
        bool IsFilledInPlace(Type type, string name) =>
            type.GetProperty(name) is { PropertyType.IsValueType: false } property
                && property.PropertyType != typeof(string) && server.Contains((type.Name, $"get_{name}"));
    }

    /// <summary>Returns the methods and property accessors of other assemblies that the compiled code uses.</summary>
    static HashSet<(string Type, string Member)> CallsOf(string file)
    {
        using PEReader program = new(File.OpenRead(Path.Combine(AppContext.BaseDirectory, file)));
        var names = program.GetMetadataReader();
        HashSet<(string, string)> calls = [];
        foreach (var handle in names.MethodDefinitions)
        {
            int start = names.GetMethodDefinition(handle).RelativeVirtualAddress;
            if (start == 0) continue;

            foreach (int token in Tokens(program.GetMethodBody(start).GetILContent()))
                if (MemberOf(names, MetadataTokens.EntityHandle(token)) is { } member) calls.Add(member);
        }

        return calls;
    }

    static (string Type, string Member)? MemberOf(MetadataReader names, EntityHandle called)
    {
        if (called.Kind != HandleKind.MemberReference) return null;

        var member = names.GetMemberReference((MemberReferenceHandle)called);
        if (member.Parent.Kind != HandleKind.TypeReference) return null;

        var type = names.GetTypeReference((TypeReferenceHandle)member.Parent);
        return (names.GetString(type.Name), names.GetString(member.Name));
    }

    static IEnumerable<int> Tokens(ImmutableArray<byte> body)
    {
        for (int at = 0; at < body.Length;)
        {
            short value = body[at++];
            if (value == 0xFE) value = (short)(0xFE00 | body[at++]);
            var code = instructions[value];
            if (code.OperandType is OperandType.InlineMethod or OperandType.InlineTok)
                yield return BitConverter.ToInt32(body.AsSpan(at, 4));

            at += code.OperandType switch
            {
                OperandType.InlineNone => 0,
                OperandType.ShortInlineBrTarget or OperandType.ShortInlineI or OperandType.ShortInlineVar => 1,
                OperandType.InlineVar => 2,
                OperandType.InlineI8 or OperandType.InlineR => 8,
                OperandType.InlineSwitch => 4 + 4 * BitConverter.ToInt32(body.AsSpan(at, 4)),
                _ => 4,
            };
        }
    }
}
