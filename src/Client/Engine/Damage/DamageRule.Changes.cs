namespace GameEngine;

// Working out, writing and undoing the changes of one target.
public abstract partial class DamageRule
{
    /// <summary>What the target's property is now. A number or a switch has one value, a vector or an array several.</summary>
    protected readonly List<float> mPropertyValues = [];

    /// <summary>What the rule makes of that property.</summary>
    protected readonly List<float> mValues = [];

    readonly List<float> linkValues = [];
    readonly List<float> factorValues = [];
    readonly List<PropertyCalcData> propertyCalcDatas = [];

    /// <summary>What the rule would make of each property that the target has. The list serves until the next call.</summary>
    public List<PropertyCalcData> getPropertyCalcDataList(BaseObject target)
    {
        PoolUtil.giveBackAll(propertyCalcDatas);
        byte kind = 0;
        foreach (var (id, entry) in mPropertyList)
        {
            Type? propertyType = null;
            fill(mPropertyValues, 0);
            if (!mIsFromParent && !target.getProperty(id, mPropertyValues, out propertyType)) continue;

            mValues.Clear();
            entry.total.Clear();
            if (PropertyBase.isFloatArray(propertyType))
                replaceAll(entry);
            else if (string.IsNullOrEmpty(entry.valList[0].str) && _doPropertyCalc(target, id, entry))
                change(target, entry, isSwitch: propertyType == typeof(bool), ref kind);

            if (kind == DamageManager.KindMiss)
            {
                PoolUtil.giveBackAll(propertyCalcDatas);
                break;
            }

            propertyCalcDatas.Add(resultOf(entry, kind));
        }

        return propertyCalcDatas;
    }

    /// <summary>Writes the results of the last calculation.</summary>
    public void setPropertyCalcDataList(BaseObject obj)
    {
        foreach (var result in propertyCalcDatas)
        {
            write(obj, result);
            noteRealChange(obj, result);
        }
    }

    /// <summary>Takes the last changes back from the properties that recover.</summary>
    public void recoverPropertyList(BaseObject obj)
    {
        foreach (var entry in mPropertyList.Values)
        {
            if (entry.total is not [0] && obj.getAttributeBase()?.getProperty(entry.id)?.isRecover() == true)
                undo(obj, entry);
        }
    }

    /// <summary>Whether the entry's value is worked out for this object; else the property stays as it is, or as this sets it.</summary>
    protected virtual bool _doPropertyCalc(BaseObject obj, int proId, PropertyInfo info) => true;

    protected void write(BaseObject obj, PropertyCalcData result)
    {
        var value = result.info.valList[0];
        obj.setProperty(result.info.id, result.val, this, value.str, value.extend);
    }

    /// <summary>Notes what a change really came to. A limit may have let less through, and only that may be undone.</summary>
    protected void noteRealChange(BaseObject obj, PropertyCalcData result)
    {
        if (obj.getProperty(result.info.id, mValues, out _) && mValues is [var now, ..])
            result.info.total[0] = now - result.last[0];
    }

    protected void undo(BaseObject obj, PropertyInfo entry)
    {
        if (!obj.getProperty(entry.id, mValues, out _)) return;

        for (int i = 0; i < Math.Min(mValues.Count, entry.total.Count); i++) mValues[i] -= entry.total[i];
        obj.setProperty(entry.id, mValues, this);
    }

    // Vectors and arrays are set, not added to.
    void replaceAll(PropertyInfo entry)
    {
        var numbers = entry.valList[0].vals;
        for (int i = 0; i < mPropertyValues.Count; i++)
        {
            mValues.Add(i < numbers.Count ? numbers[i] * factor : mPropertyValues[i]);
            entry.total.Add(mValues[i] - mPropertyValues[i]);
        }
    }

    // A switch is set to the amount; a number has it added.
    void change(BaseObject target, PropertyInfo entry, bool isSwitch, ref byte kind)
    {
        float amount = amountFor(target, entry, ref kind) * factor;
        float current = mPropertyValues[0];
        entry.total.Add(isSwitch ? amount - current : amount);
        fill(mValues, isSwitch ? amount : current + amount);
    }

    float amountFor(BaseObject target, PropertyInfo entry, ref byte kind)
    {
        if (DamageManager.getSingletonPtr().getCalcFunc() is { } formula) return formula(this, target, entry, ref kind);
        if (linkRule?.getProperty(entry.id) is { } linked) return linked.total.FirstOrDefault();

        var value = entry.valList[0];
        fill(linkValues, mPropertyValues[0]);
        fill(factorValues, 1);
        ConditionProperty.getPropertyValue(target, value.linkId, linkValues, creator);
        ConditionProperty.getPropertyValue(target, value.factorId, factorValues, creator);
        return value.getValue(linkValues.FirstOrDefault(), factorValues.FirstOrDefault(1));
    }

    PropertyCalcData resultOf(PropertyInfo entry, byte kind)
    {
        if (mPropertyValues.Count == 0) mPropertyValues.Add(0);
        if (mValues.Count == 0) mValues.AddRange(mPropertyValues);
        if (entry.total.Count == 0) entry.total.Add(0);

        var result = PoolUtil.take<PropertyCalcData>();
        result.info = entry;
        result.type = kind;
        result.val.AddRange(mValues);
        result.last.AddRange(mPropertyValues);
        return result;
    }

    static void fill(List<float> list, float only)
    {
        list.Clear();
        list.Add(only);
    }
}
