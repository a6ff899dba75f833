namespace Skeln;

/// <summary>
/// How one object with plain members is written in the class library's stream format for objects (MS-NRBF), which other programs read, too.
/// All that stands before the first value is alike in each file of a kind, so nothing is ever made by a name that a file holds.
/// </summary>
public sealed class ObjectFormat
{
    /// <summary>What a member is: int, long or byte[].</summary>
    public enum Kind : byte { Bytes = 2, Int32 = 8, Int64 = 9 }

    // The numbers by which the records of a file refer to each other.
    const int Root = 1;
    const int Library = 2;
    const int FirstArray = 3;

    const byte HeaderRecord = 0;
    const byte ClassRecord = 5;
    const byte ReferenceRecord = 9;
    const byte EndRecord = 11;
    const byte LibraryRecord = 12;
    const byte ArrayRecord = 15;

    const byte PlainMember = 0;
    const byte ArrayMember = 7;

    /// <summary>The bytes of a record's kind and of an array's number, with which references and arrays begin.</summary>
    const int ArrayMark = sizeof(byte) + sizeof(int);

    readonly Kind[] kinds;
    readonly byte[] opening;

    public ObjectFormat(string className, params (string Name, Kind Kind)[] members)
    {
        kinds = [.. members.Select(member => member.Kind)];
        opening = Written(file =>
        {
            file.Write(HeaderRecord);
            file.Write(Root);
            file.Write(-1); // There are no further headers.
            file.Write(1); // The format's version is 1.0.
            file.Write(0);

            file.Write(LibraryRecord);
            file.Write(Library);
            file.Write("Client");

            file.Write(ClassRecord);
            file.Write(Root);
            file.Write(className);
            file.Write(members.Length);
            foreach (var (name, _) in members) file.Write(name);
            foreach (var kind in kinds) file.Write(kind == Kind.Bytes ? ArrayMember : PlainMember);
            foreach (var kind in kinds) file.Write((byte)kind);
            file.Write(Library);
        });
    }

    /// <param name="values">One for each member, in their order.</param>
    public byte[] Write(params object[] values) => Written(file =>
    {
        List<byte[]> arrays = [];
        file.Write(opening);
        foreach (object value in values)
        {
            switch (value)
            {
                case int number: file.Write(number); break;
                case long number: file.Write(number); break;
                case byte[] bytes:
                    file.Write(ReferenceRecord);
                    file.Write(FirstArray + arrays.Count);
                    arrays.Add(bytes);
                    break;
            }
        }

        foreach (var (index, bytes) in arrays.Index())
        {
            file.Write(ArrayRecord);
            file.Write(FirstArray + index);
            file.Write(bytes.Length);
            file.Write((byte)Kind.Bytes);
            file.Write(bytes);
        }

        file.Write(EndRecord);
    });

    /// <param name="end">Where the object ends. Whatever follows is no part of it.</param>
    /// <exception cref="IOException">There is no such object, or not all of it.</exception>
    public object[] Read(byte[] written, out int end)
    {
        if (!written.AsSpan().StartsWith(opening)) throw new IOException("There is no such object.");

        // First come the numbers and, in place of each array, a reference to it. The arrays follow in the same order.
        using var file = new BinaryReader(new MemoryStream(written));
        file.BaseStream.Position = opening.Length;
        object[] values = [.. kinds.Select(kind => ReadMember(file, kind))];
        for (int i = 0; i < kinds.Length; i++)
        {
            if (kinds[i] == Kind.Bytes) values[i] = ReadArray(file);
        }

        if (file.ReadByte() != EndRecord) throw new IOException("The object has no end.");

        end = (int)file.BaseStream.Position;
        return values;
    }

    static object ReadMember(BinaryReader file, Kind kind) => kind switch
    {
        Kind.Int32 => file.ReadInt32(),
        Kind.Int64 => file.ReadInt64(),
        _ => (object)file.ReadBytes(ArrayMark),
    };

    static byte[] ReadArray(BinaryReader file)
    {
        file.ReadBytes(ArrayMark);
        int length = file.ReadInt32();
        file.ReadByte(); // the kind of its elements
        if (length < 0 || length > file.BaseStream.Length - file.BaseStream.Position)
            throw new IOException("The object isn't whole.");

        return file.ReadBytes(length);
    }

    static byte[] Written(Action<BinaryWriter> write)
    {
        using var stream = new MemoryStream();
        using var file = new BinaryWriter(stream);
        write(file);
        return stream.ToArray();
    }
}
