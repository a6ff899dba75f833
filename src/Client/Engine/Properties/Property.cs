namespace GameEngine;

/// <summary>A typed property that also stores its initial and its previous value.</summary>
public sealed class Property<T>(
    PropertyGroup? parent, int id, string name, T deault,
    PropertyBase.OnChangeFunc? changeF = null, Property<T>.OnSetFunc? setF = null, Property<T>.OnGetFunc? getF = null,
    bool isRecover = true, bool isNet = true, bool isDB = false)
    : PropertyBase(parent, id, name, typeof(T), isRecover, isNet, isDB) where T : notnull
{
    /// <summary>Called before <see cref="Attribute"/> writes the property. Returns true if it has handled the write itself.</summary>
    public delegate bool OnSetFunc(T val, bool isInit = false, object? data = null);
    public delegate T OnGetFunc(bool isInit = false);

    readonly NumberForm<T>? form = NumberForm<T>.Of;
    T valueInit = deault;
    T valueLast = deault;
    T value = deault;

    public T get(bool isInit = false) => isInit ? valueInit : value;
    public T getLast(bool isInit = false) => valueLast;
    public override object getValue(bool isInit = false) => get(isInit);
    public OnSetFunc? getSetFunc() => setF;
    public OnGetFunc? getGetFunc() => getF;

    /// <summary>
    /// Returns whether the value has changed. A new initial value also becomes the current one, but without a callback.
    /// </summary>
    public bool set(T val, bool isInit = false)
    {
        if (!isWrite() || EqualityComparer<T>.Default.Equals(val, get(isInit))) return false;

        valueLast = value;
        value = val;
        if (isInit)
            valueInit = val;
        else
            changeF?.Invoke(this);
        return true;
    }

    /// <summary>Sets the value even if the property isn't writable, without storing the previous value or calling the callback.</summary>
    public void setValueIntenal(T val) => value = val;

    public override void recover()
    {
        if (isRecover()) set(valueInit);
    }

    public override void reset()
    {
        value = valueInit;
        valueLast = valueInit;
    }

    public override void copy(PropertyBase other)
    {
        if (other is not Property<T> source) return;

        valueInit = source.valueInit;
        valueLast = source.valueLast;
        value = source.value;
    }

    internal override bool readNumbers(List<float> into, bool isInit)
    {
        if (form?.read is not { } read) return false;

        read(get(isInit), into);
        return true;
    }

    internal override bool readFirstNumber(ref float number)
    {
        // A shortcut for integers, which the conditions of red dots read.
        if (typeof(T) == typeof(int))
        {
            number = (int)(object)value;
            return true;
        }

        var numbers = ListPool<float>.Get();
        bool found = readNumbers(numbers, isInit: false) && numbers.Count > 0;
        if (found) number = numbers[0];
        ListPool<float>.Release(numbers);
        return found;
    }

    internal override bool writeNumbers(Attribute through, List<float> vals, bool isInit, object? data)
    {
        if (form == null) return false;

        through.setProperty(this, form.make(vals, value), isInit, data);
        return true;
    }

    private protected override bool hasSameValue(PropertyBase other) =>
        EqualityComparer<T>.Default.Equals(value, ((Property<T>)other).value);

    private protected override int compareTo(PropertyBase other) => Comparer<T>.Default.Compare(value, ((Property<T>)other).value);
}
