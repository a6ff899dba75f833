namespace GameEngine;

/// <summary>An object with attributes, and with an id that is unique within its type.</summary>
public class BaseObject(ulong id) : AllocatedObject
{
    protected string mType = "";
    protected bool mIsNeedUnload;
    protected bool mIsLoaded;
    protected bool mIsManual;
    protected bool mIsAutoDestroy;
    protected Attribute? mAttribute;

    public ulong getId() => id;
    public string getType() => mType;
    public bool isLoaded() => mIsLoaded;
    public bool isAutoDestroy() => mIsAutoDestroy;

    /// <summary>A marked object stays registered, but is no longer loaded or updated.</summary>
    public virtual void setNeedUnload(bool need) => mIsNeedUnload = need;
    public bool isNeedUnload() => mIsNeedUnload;

    /// <summary>A manual object is loaded by its owner, not by the engine.</summary>
    public void setManual(bool manual) => mIsManual = manual;
    public bool isManual() => mIsManual;

    public Attribute? getAttributeBase() => mAttribute;
    public virtual void setAttribute(Attribute? attr) => mAttribute = attr;

    public virtual void load() { }
    public virtual void unload() { }
    public virtual void update(float timeElapsed) => mAttribute?.update(timeElapsed);
    public virtual void onMessage(int id, object? data) { }

    /// <summary>
    /// Replaces the contents of <paramref name="val"/> with the property's numbers. If there is no such property, returns false and leaves
    /// the list unchanged.
    /// </summary>
    public virtual bool getProperty(int index, List<float> val, out Type? t, bool isInit = false)
    {
        PropertyBase? property = null;
        bool found = mAttribute != null && mAttribute.getProperty(index, val, ref property, isInit);
        t = found ? property!.getType() : null;
        return found;
    }

    public virtual void setProperty(int index, List<float> vals, DamageRule? rule = null, string? str = null, object? data = null) =>
        mAttribute?.setProperty(index, vals, isInit: false, data: rule);

    public override void destroy()
    {
        mAttribute?.destroy();
        mAttribute = null;
        base.destroy();
    }
}
