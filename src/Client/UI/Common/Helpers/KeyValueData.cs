namespace Public;

public sealed class KeyValueData<K, V>
{
    public K? key;
    public V? value;
}
