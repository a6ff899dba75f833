using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Skeln.Map;

/// <summary>
/// Reads and writes the map's binary files. Each field is declared once for both directions. All numbers are little-endian, as in memory.
/// If a file is truncated or contains an impossible count, an <see cref="InvalidDataException"/> is thrown.
/// </summary>
public sealed class MapStream
{
    public delegate void Field<T>(ref T item);

    readonly byte[] source = [];
    readonly MemoryStream? target;
    int position;

    MapStream(byte[] source) => this.source = source;
    MapStream(MemoryStream target) => this.target = target;

    public bool IsReading => target == null;

    /// <summary>Offset from the start of the file.</summary>
    public long Position
    {
        get => target?.Position ?? position;
        set
        {
            if (target != null)
            {
                target.Position = value;
            }
            else
            {
                position = value >= 0 && value <= source.Length
                    ? (int)value
                    : throw new InvalidDataException($"It refers to byte {value} of {source.Length}.");
            }
        }
    }

    int Left => source.Length - position;

    public static MapStream Read(byte[] file) => new(file);

    public static byte[] Write(Action<MapStream> fields)
    {
        var target = new MemoryStream();
        fields(new(target));
        return target.ToArray();
    }

    /// <summary>Reads or writes a number, vector, colour or other struct of plain values.</summary>
    public void Value<T>(ref T value) where T : unmanaged
    {
        if (target != null)
            target.Write(MemoryMarshal.AsBytes(new ReadOnlySpan<T>(in value)));
        else
            value = MemoryMarshal.Read<T>(Take(Unsafe.SizeOf<T>()));
    }

    /// <summary>A single byte. Any value except 0 is true.</summary>
    public void Flag(ref bool value)
    {
        byte one = (byte)(value ? 1 : 0);
        Value(ref one);
        value = one != 0;
    }

    /// <summary>A length of 0 or less means an empty string.</summary>
    public void Text(ref string text)
    {
        byte[] letters = IsReading ? [] : Encoding.UTF8.GetBytes(text);
        int length = letters.Length;
        Value(ref length);
        target?.Write(letters);
        if (IsReading) text = length > 0 ? Encoding.UTF8.GetString(Take(length)) : "";
    }

    /// <summary>A rectangle, stored as its minimum and maximum corners.</summary>
    public void Area(ref Rect area)
    {
        Vector2 min = area.Min, max = area.Max;
        Value(ref min);
        Value(ref max);
        if (IsReading) area = Rect.Between(min, max);
    }

    /// <summary>A box, stored as two opposite corners in any order.</summary>
    public void Box(ref Bounds box)
    {
        Vector3 a = box.Min, b = box.Max;
        Value(ref a);
        Value(ref b);
        if (IsReading) box = Bounds.Between(Vector3.Min(a, b), Vector3.Max(a, b));
    }

    /// <summary>A colour, stored as four bytes.</summary>
    public void ByteColor(ref Color color)
    {
        uint packed = Pack(color.R) | Pack(color.G) << 8 | Pack(color.B) << 16 | Pack(color.A) << 24;
        Value(ref packed);
        if (IsReading) color = new(Part(0), Part(8), Part(16), Part(24));

        static uint Pack(float part) => (uint)MathF.Round(Math.Clamp(part, 0, 1) * 255);
        float Part(int bits) => (byte)(packed >> bits) / 255f;
    }

    /// <summary>An array, stored as its length followed by the values.</summary>
    public void Values<T>(ref T[] values) where T : unmanaged
    {
        int count = Count(IsReading ? 0 : values.Length, Unsafe.SizeOf<T>());
        ValuesOf(count, ref values);
    }

    /// <summary>An array whose length is stored elsewhere in the file.</summary>
    public void ValuesOf<T>(int count, ref T[] values) where T : unmanaged
    {
        if (target != null)
        {
            target.Write(MemoryMarshal.AsBytes(values.AsSpan(0, count)));
            return;
        }

        int size = Unsafe.SizeOf<T>();
        var bytes = Take(Fitting(count, size) * size);
        values = MemoryMarshal.Cast<byte, T>(bytes).ToArray();
    }

    public void Texts(ref string[] texts) => Items(ref texts, sizeof(int), Text);

    /// <param name="minSize">Minimum size of an item in bytes, used to reject a number of items that can't fit into the file.</param>
    public void Items<T>(ref T[] items, int minSize, Field<T> item)
    {
        int count = Count(IsReading ? 0 : items.Length, minSize);
        ItemsOf(count, ref items, minSize, item);
    }

    /// <inheritdoc cref="Items"/>
    public void ItemsOf<T>(int count, ref T[] items, int minSize, Field<T> item)
    {
        if (IsReading) items = new T[Fitting(count, minSize)];
        for (int i = 0; i < count; i++) item(ref items[i]);
    }

    /// <summary>Reads or writes a number of items. Throws if the file is too short for them.</summary>
    public int Count(int count, int minSize)
    {
        Value(ref count);
        return IsReading ? Fitting(count, minSize) : count;
    }

    int Fitting(int count, int minSize) =>
        count >= 0 && (long)count * minSize <= Left
            ? count
            : throw new InvalidDataException($"It claims to have {count} items at byte {position}, but is too short for that.");

    ReadOnlySpan<byte> Take(int length)
    {
        if (length > Left) throw new InvalidDataException($"It ends within a field, at byte {position}.");

        position += length;
        return source.AsSpan(position - length, length);
    }
}
