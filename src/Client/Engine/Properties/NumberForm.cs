namespace GameEngine;

/// <summary>Converts values of one type to and from lists of numbers.</summary>
/// <param name="read">Appends the numbers to the list; null for a type that can only be written.</param>
/// <param name="make">Creates a value from the numbers. Also receives the current value, since arrays are changed in place.</param>
sealed record NumberForm<T>(System.Action<T, List<float>>? read, Func<List<float>, T, T> make)
{
    /// <summary>Null if the type can't be converted.</summary>
    public static readonly NumberForm<T>? Of = NumberForms.All.OfType<NumberForm<T>>().FirstOrDefault();
}

/// <summary>The conversions of all supported types.</summary>
static class NumberForms
{
    public static readonly object[] All =
    [
        .. scalarAndArray<byte>(), .. scalarAndArray<char>(), .. scalarAndArray<short>(), .. scalarAndArray<ushort>(),
        .. scalarAndArray<int>(), .. scalarAndArray<uint>(), .. scalarAndArray<long>(), .. scalarAndArray<ulong>(),
        .. scalarAndArray<float>(), .. scalarAndArray<double>(),

        // Not "> 0", so that NaN becomes true.
        new NumberForm<bool>((on, into) => into.Add(on ? 1 : 0), (vals, _) => !(vals[0] <= 0)),
        array<bool>(on => on ? 1 : 0, number => number != 0),
        new NumberForm<string>((_, into) => into.Add(0), (vals, _) => textOf(vals[0])),
        array<string>(null, textOf),
        new NumberForm<Vector2>((v, into) => into.AddRange(v.X, v.Y), (n, _) => new(n[0], n[1])),
        new NumberForm<Vector3>((v, into) => into.AddRange(v.X, v.Y, v.Z), (n, _) => new(n[0], n[1], n[2])),
        new NumberForm<Vector4>((v, into) => into.AddRange(v.X, v.Y, v.Z, v.W), (n, _) => new(n[0], n[1], n[2], n[3])),
        new NumberForm<Quaternion>((q, into) => into.AddRange(q.X, q.Y, q.Z, q.W), (n, _) => new(n[0], n[1], n[2], n[3])),
        new NumberForm<Color>((c, into) => into.AddRange(c.R, c.G, c.B, c.A), (n, _) => new(n[0], n[1], n[2], n[3])),
    ];

    static object[] scalarAndArray<T>() where T : INumberBase<T> =>
    [
        new NumberForm<T>((value, into) => into.Add(float.CreateTruncating(value)), (vals, _) => narrow<T>(vals[0])),
        array<T>(float.CreateTruncating, narrow<T>),
    ];

    static NumberForm<T[]> array<T>(Func<T, float>? toNumber, Func<float, T> fromNumber) => new(
        toNumber == null ? null : (items, into) =>
        {
            foreach (var item in items) into.Add(toNumber(item));
        },
        (vals, items) =>
        {
            for (int i = 0; i < vals.Count; i++) items[i] = fromNumber(vals[i]);
            return items;
        });

    // Converts to long first: integers keep their lowest bits, so that -1 becomes the highest value of an unsigned type.
    static T narrow<T>(float number) where T : INumberBase<T> =>
        typeof(T) == typeof(float) || typeof(T) == typeof(double) ? T.CreateTruncating(number) : T.CreateTruncating((long)number);

    static string textOf(float number) => number.ToString();
}
