using cspb;
using static ProtoBuf.InvalidProtocolBufferException;

namespace ProtoBuf;

// Reads nested messages, packed lists and map entries for the generated classes.
public sealed partial class CodedInputStream
{
    /// <summary>
    /// Reads a length and limits reading to the data that follows. For a length of 0, returns false; EndNested must not be called then.
    /// </summary>
    public bool BeginNested(out int outer)
    {
        int length = ReadLength();
        outer = limit;
        if (length == 0) return false;
        if (recursionDepth >= RecursionLimit) throw TooDeep();

        PushLimit(length);
        recursionDepth++;
        return true;
    }

    public void EndNested(int outer)
    {
        if (!IsAtEnd) throw MoreData();

        recursionDepth--;
        PopLimit(outer);
    }

    /// <summary>Decodes into the given message and returns it.</summary>
    public IMessage ReadMessage(IMessage message)
    {
        if (!BeginNested(out int outer)) return message;

        message.Decode(this);
        EndNested(outer);
        return message;
    }

    /// <summary>Ends a map entry started by <see cref="BeginNested"/> and adds it to the map. A duplicate key is an error.</summary>
    public void EndEntry<TKey, TValue>(int outer, Dictionary<TKey, TValue> map, TKey key, TValue value) where TKey : notnull
    {
        EndNested(outer);
        if (!map.TryAdd(key, value)) throw RepeatedKey();
    }

    public void ReadPackedInt32(List<int> values) => ReadPacked(values, static reader => reader.ReadInt32());
    public void ReadPackedInt64(List<long> values) => ReadPacked(values, static reader => reader.ReadInt64());
    public void ReadPackedFloat(List<float> values) => ReadPacked(values, static reader => reader.ReadFloat());

    /// <summary>Reads a field named <c>errCode</c> and passes its value to <see cref="PType.OnMessageGotErrorCode"/>.</summary>
    public ErrCode ReadErrCode()
    {
        var code = (ErrCode)ReadEnum();
        PType.OnMessageGotErrorCode?.Invoke(code);
        return code;
    }

    void ReadPacked<T>(List<T> values, Func<CodedInputStream, T> readOne)
    {
        if (!BeginNested(out int outer)) return;

        while (!IsAtEnd) values.Add(readOne(this));
        EndNested(outer);
    }
}
