namespace UI;

/// <summary>Holds what is given back, last in first out. It makes nothing: when it is empty the caller does.</summary>
public sealed class ObjectPool<T>(int count = 0)
{
    readonly Stack<T> poolObjects = new(count);

    public int Count => poolObjects.Count;

    public T? Get() => poolObjects.TryPop(out var idle) ? idle : default;
    public void Release(T obj) => poolObjects.Push(obj);
    public void Clear() => poolObjects.Clear();
}

public sealed class MultiKeyDictionary<T1, T2, T3> : Dictionary<T1, Dictionary<T2, T3>> where T1 : notnull where T2 : notnull
{
    /// <summary>Made when it is missing.</summary>
    public new Dictionary<T2, T3> this[T1 key1] => TryGetValue(key1, out var inner) ? inner : base[key1] = [];

    public bool ContainsKey(T1 key1, T2 key2) => TryGetValue(key1, out var inner) && inner.ContainsKey(key2);
}

/// <summary>An amount of an asset.</summary>
public struct DataInfo
{
    public int ID;
    public string typ;
    public long value;

    public void SetData(int id, string type, long value)
    {
        ID = id;
        typ = type;
        this.value = value;
    }
}

public static class Bit
{
    public static int Or(int A, int B) => A | B;
    public static int And(int A, int B) => A & B;
    public static int Xor(int A, int B) => A ^ B;
    public static int LeftShift(int A, int num) => A << num;
    public static int RightShift(int A, int num) => A >> num;
}
