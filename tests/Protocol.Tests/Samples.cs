using PropertyInfo = System.Reflection.PropertyInfo;

namespace Protocol.Tests;

/// <summary>Creates messages of any class with every field filled.</summary>
static class Samples
{
    static readonly long[] Numbers = [1, -1, 127, 128, 300, int.MaxValue, int.MinValue, uint.MaxValue, long.MaxValue, long.MinValue + 5];
    static readonly string[] Texts = ["a", "item", "城堡 🏰", new('é', 200)];

    static Samples()
    {
        PType.RegisterAll();
        Classes = [.. PType.MsgIDType.Values.OrderBy(type => type.Name, StringComparer.Ordinal)];
    }

    public static Type[] Classes { get; }

    public static byte[] Bytes(string hex) => Convert.FromHexString(hex.Replace(" ", ""));

    /// <summary>Returns the encoded fields, using the names that the standard compiler has read from the schemas.</summary>
    public static IEnumerable<PropertyInfo> FieldsOf(Type type) =>
        PeerOf(type).Descriptor.Fields.InDeclarationOrder().Select(field => type.GetProperty(field.Name)!);

    public static Google.Protobuf.IMessage PeerOf(Type type) =>
        (Google.Protobuf.IMessage)Activator.CreateInstance(typeof(Cspb.Coord).Assembly.GetType($"Cspb.{type.Name}", throwOnError: true)!)!;

    /// <summary>Returns a message without default values, so the result doesn't depend on which of them an encoder omits.</summary>
    public static IMessage Filled(Type type, Random random, int depth = 3)
    {
        var message = (IMessage)Activator.CreateInstance(type)!;
        if (depth == 0) return message;

        // Shuffled, so that any member of a one-of can be the last one, which is the one that stays.
        foreach (var field in FieldsOf(type).OrderBy(_ => random.Next()))
        {
            var parts = field.PropertyType.GenericTypeArguments;
            if (parts.Length == 0) field.SetValue(message, Value(field.PropertyType, random, depth));
            for (int i = parts.Length == 0 ? 0 : random.Next(1, 3); i > 0; i--)
            {
                if (field.GetValue(message) is IDictionary map)
                    map[Value(parts[0], random, depth)] = Value(parts[1], random, depth);
                else
                    ((IList)field.GetValue(message)!).Add(Value(parts[0], random, depth));
            }
        }

        return message;
    }

    static object Value(Type type, Random random, int depth)
    {
        long number = Numbers[random.Next(Numbers.Length)];
        if (type.IsEnum) return Enum.ToObject(type, (int)number);

        return Type.GetTypeCode(type) switch
        {
            TypeCode.Int32 => (int)number,
            TypeCode.UInt32 => (uint)number,
            TypeCode.Int64 => number,
            TypeCode.UInt64 => (ulong)number,
            TypeCode.Single => number / 3f,
            TypeCode.Double => number / 3d,
            TypeCode.Boolean => true,
            TypeCode.String => Texts[random.Next(Texts.Length)],
            _ => Filled(type, random, depth - 1),
        };
    }
}
