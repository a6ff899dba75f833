using static GameEngine.ExceptionCodes;

namespace GameEngine;

/// <summary>The properties of one engine object, read and written by id: typed, or as lists of numbers. Unknown ids are ignored.</summary>
public class Attribute : AllocatedObject
{
    public const int ID_Id = -1;
    public const int ID_DataId = -2;
    public const int ID_OwnerId = -3;

    /// <summary>Scale of fixed-point integers: 10000 stands for 1.</summary>
    public const float FloatRatio = 10000;

    protected readonly PropertyGroup mPropertyGroup;
    protected readonly PropertyBase.OnChangeFunc mFunc;
    readonly Property<uint> dataId;
    readonly List<float> propertyValues = [];
    Data? data;

    public Attribute(Data? data)
    {
        this.data = data;
        mFunc = onChanageFun;
        mPropertyGroup = new PropertyGroup(this);
        identity(ID_Id, "Id", 0ul);
        dataId = identity(ID_DataId, "DataId", data?.getId() ?? 0);
        identity(ID_OwnerId, "OwnerId", 0ul);
    }

    public Data? getData() => data;
    public uint getDataId() => dataId.get();

    public void setData(Data? data)
    {
        this.data = data;
        if (data != null) dataId.set(data.getId());
    }

    public PropertyGroup getPropertyGroup() => mPropertyGroup;
    public Dictionary<int, PropertyBase> getPropertyList() => mPropertyGroup.getPropertyList();

    /// <summary>Adds a property whose changes are reported to <see cref="onChanageFun"/>. Returns null if the id is already used.</summary>
    public Property<T>? addProperty<T>(int id, string name, T deault)
        where T : notnull => mPropertyGroup.addProperty(id, name, deault, mFunc);

    public virtual PropertyBase? getProperty(int id) => mPropertyGroup.getProperty(id);

    /// <summary>Throws for a property of another type.</summary>
    public virtual Property<T>? getProperty<T>(int id) where T : notnull => (Property<T>?)mPropertyGroup.getProperty(id);

    public virtual bool getProperty(int id, List<float> vals, ref PropertyBase? p, bool isInit = false)
    {
        p = getProperty(id);
        return p is not null && getPropertyValue(vals, p, isInit);
    }

    public virtual PropertyBase? getPropertyValue(int id, List<float> vals, bool isInit = false)
    {
        vals.Clear();
        var p = getProperty(id);
        if (p is not null) getPropertyValue(vals, p, isInit);
        return p;
    }

    public virtual bool getPropertyValue(List<float> vals, PropertyBase p, bool isInit = false)
    {
        vals.Clear();
        if (p.readNumbers(vals, isInit)) return true;

        reportUnsupported(p, "Attribute::getProperty");
        return false;
    }

    public virtual void setProperty<T>(int id, T val, bool isInit = false, object? data = null) where T : notnull
    {
        if (mPropertyGroup.getProperty(id) is { } p) setProperty(p, val, isInit, data);
    }

    /// <summary>
    /// First calls the property's set hook, which may handle the write itself. Only the hook receives <paramref name="data"/>.
    /// </summary>
    public virtual void setProperty<T>(PropertyBase p, T val, bool isInit = false, object? data = null) where T : notnull
    {
        if (p is not Property<T> typed)
            Exception.GE_EXCEPT(ERR_INTERNAL_ERROR, $"Property with the name {p} is error.", "Attribute::setProperty");
        else if (typed.getSetFunc()?.Invoke(val, isInit, data) != true)
            typed.set(val, isInit);
    }

    public virtual void setProperty(int id, List<float> vals, bool isInit = false, object? data = null)
    {
        if (mPropertyGroup.getProperty(id) is { } p) setPropertyValue(p, vals, isInit, data);
    }

    /// <summary>Integers are truncated. An array is changed in place, so its callback isn't called.</summary>
    public void setPropertyValue(PropertyBase p, List<float> vals, bool isInit = false, object? data = null)
    {
        if (!p.writeNumbers(this, vals, isInit, data)) reportUnsupported(p, "Attribute::setProperty");
    }

    // Combine the values of two properties with the same id, and store the result in vals. The properties stay unchanged.
    public void plus(PropertyBase? p1, PropertyBase? p2, List<float> vals) => calculate(p1, p2, vals, (a, b) => a + b);
    public void subtract(PropertyBase? p1, PropertyBase? p2, List<float> vals) => calculate(p1, p2, vals, (a, b) => a - b);
    public void multiply(PropertyBase? p1, PropertyBase? p2, List<float> vals) => calculate(p1, p2, vals, (a, b) => a * b);
    public void division(PropertyBase? p1, PropertyBase? p2, List<float> vals) => calculate(p1, p2, vals, (a, b) => a / b);

    /// <summary>Resets all properties to their initial values, without callbacks.</summary>
    public virtual void reset()
    {
        foreach (var p in getPropertyList().Values) p.reset();
    }

    /// <summary>
    /// Copies the properties with ids between the bounds, both exclusive, or all if the end is 0. Those with negative ids are never copied.
    /// </summary>
    public virtual void copy(Attribute attr, int start = 0, int end = 0)
    {
        if (end != 0 && end - start < 1)
        {
            Exception.GE_EXCEPT(ERR_INVALIDPARAMS, "start or end is invalid.", "Attribute::copy");
            return;
        }

        foreach (var (id, source) in attr.getPropertyList())
        {
            bool isWithin = end == 0 || start < id && id < end;
            if (id >= 0 && isWithin) getProperty(id)?.copy(source);
        }
    }

    public virtual void update(float timeElapsed) { }

    /// <summary>Keeps the properties, so that the set can be used again.</summary>
    public override void free()
    {
        data = null;
        reset();
        base.free();
    }

    public override void destroy()
    {
        base.destroy();
        mPropertyGroup.destroy();
    }

    protected virtual void onChanageFun(PropertyBase p) { }

    /// <summary>Adds a property that reports its changes. For the constructors of derived classes.</summary>
    protected Property<T> notifying<T>(
        int id, string name, T deault, Property<T>.OnSetFunc? setF = null, Property<T>.OnGetFunc? getF = null,
        bool isRecover = true, bool isNet = true, bool isDB = false) where T : notnull =>
        mPropertyGroup.addProperty(id, name, deault, mFunc, setF, getF, isRecover, isNet, isDB)!;

    /// <summary>Adds a property that doesn't report its changes. For the constructors of derived classes.</summary>
    protected Property<T> silent<T>(int id, string name, T deault) where T : notnull => mPropertyGroup.addProperty(id, name, deault)!;

    Property<T> identity<T>(int id, string name, T deault) where T : notnull =>
        mPropertyGroup.addProperty(id, name, deault, isRecover: false, isNet: false, isDB: true)!;

    void calculate(PropertyBase? p1, PropertyBase? p2, List<float> vals, Func<float, float, float> operation)
    {
        vals.Clear();
        if (p1 is null || p2 is null) return;

        bool isSameId = p1.getId() == p2.getId();
        if (!isSameId || !p1.isNumeric())
        {
            string fault = isSameId ? "The type can not be supported:" : "The type is not same:";
            Exception.GE_EXCEPT(ERR_INVALIDPARAMS, fault + p1, "Attribute::plus");
            return;
        }

        getPropertyValue(vals, p1);
        getPropertyValue(propertyValues, p2);
        for (int i = 0; i < Math.Min(vals.Count, propertyValues.Count); i++)
            vals[i] = operation(vals[i], propertyValues[i]);
    }

    static void reportUnsupported(PropertyBase p, string source) =>
        Exception.GE_EXCEPT(ERR_INTERNAL_ERROR, $"Property with the name {p} is not be supported.", source);
}
