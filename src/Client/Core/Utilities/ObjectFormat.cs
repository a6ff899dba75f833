namespace Skeln;

/// <summary>
/// Reads and writes one object with simple members in .NET's binary serialization format (MS-NRBF), which other programs can read too.
/// Everything before the first value is the same in all files of a type, so no type is ever created from a name in a file.
/// </summary>
public sealed class ObjectFormat
{
    /// <summary>Type of a member: byte[], int or long.</summary>
    public enum Kind : byte { Bytes = 2, Int32 = 8, Int64 = 9 }

    // Ids by which the records of a file refer to each other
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

    /// <summary>Size of the record type and array id at the start of references and arrays.</summary>
    const int ArrayHeaderSize = sizeof(byte) + sizeof(int);

    readonly Kind[] kinds;
    readonly byte[] opening;

    public ObjectFormat(string className, params (string Name, Kind Kind)[] members)
    {
        kinds = [.. members.Select(member => member.Kind)];
        opening = Written(file =>
        {
            file.Write(HeaderRecord);
            file.Write(Root);
            file.Write(-1); // no further headers
            file.Write(1); // format version 1.0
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

    /// <param name="values">One value for each member, in order.</param>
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

    /// <param name="end">Position after the object. Any data after it is ignored.</param>
    /// <exception cref="IOException">The object is missing or incomplete.</exception>
    public object[] Read(byte[] written, out int end)
    {
        if (!written.AsSpan().StartsWith(opening)) throw new IOException("There is no such object.");

        // Numbers are stored inline. Arrays are stored as references, and follow in the same order after the last member.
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
        _ => (object)file.ReadBytes(ArrayHeaderSize),
    };

    static byte[] ReadArray(BinaryReader file)
    {
        file.ReadBytes(ArrayHeaderSize);
        int length = file.ReadInt32();
        file.ReadByte(); // type of the elements
        if (length < 0 || length > file.BaseStream.Length - file.BaseStream.Position)
            throw new IOException("The object is incomplete.");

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
