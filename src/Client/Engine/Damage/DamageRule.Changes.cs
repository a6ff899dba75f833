namespace GameEngine;

// Calculates, writes and undoes the changes to one target.
public abstract partial class DamageRule
{
    readonly List<float> linkValues = [];
    readonly List<float> factorValues = [];
    readonly List<PropertyCalcData> propertyCalcDatas = [];

    /// <summary>Temporary list for the current values of a property.</summary>
    readonly List<float> nowValues = [];

    /// <summary>Calculates the rule's changes to the target's properties. The returned list is reused by the next call.</summary>
    public List<PropertyCalcData> getPropertyCalcDataList(BaseObject target)
    {
        PoolUtil.returnAllToPool(propertyCalcDatas);
        byte kind = 0;
        foreach (var entry in mPropertyList.Values)
        {
            if (resultFor(target, entry, ref kind) is { } result) propertyCalcDatas.Add(result);
            if (kind != DamageManager.KindMiss) continue;

            PoolUtil.returnAllToPool(propertyCalcDatas);
            break;
        }

        return propertyCalcDatas;
    }

    /// <summary>Writes the results of the last calculation.</summary>
    public void setPropertyCalcDataList(BaseObject obj)
    {
        foreach (var result in propertyCalcDatas)
        {
            write(obj, result);
            recordActualChange(obj, result);
        }
    }

    /// <summary>Undoes the last changes to the properties that recover.</summary>
    public void recoverPropertyList(BaseObject obj)
    {
        foreach (var entry in mPropertyList.Values)
        {
            if (obj.getAttributeBase()?.getProperty(entry.id) is { } property && shouldRecover(property, entry))
                undo(obj, entry);
        }
    }

    /// <summary>Whether the entry applies to that object.</summary>
    protected virtual bool _doPropertyCalc(BaseObject obj, int proId, PropertyInfo info) => true;

    /// <summary>Whether the entry's numbers replace the property's value instead of being added to it.</summary>
    protected virtual bool isSetOnly(int proId) => false;

    protected static bool shouldRecover(PropertyBase property, PropertyInfo entry) => property.isRecover() && entry.total is not [0];

    protected void write(BaseObject obj, PropertyCalcData result)
    {
        var value = result.info.valList[0];
        obj.setProperty(result.info.id, result.val, this, value.str, value.extend);
    }

    /// <summary>Stores the actual change, which a limit may have reduced, since only that much may be undone.</summary>
    protected void recordActualChange(BaseObject obj, PropertyCalcData result)
    {
        if (obj.getProperty(result.info.id, nowValues, out _) && nowValues is [var now, ..])
            result.info.total[0] = now - result.last[0];
    }

    protected void undo(BaseObject obj, PropertyInfo entry)
    {
        if (!obj.getProperty(entry.id, nowValues, out _)) return;

        for (int i = 0; i < Math.Min(nowValues.Count, entry.total.Count); i++) nowValues[i] -= entry.total[i];
        obj.setProperty(entry.id, nowValues, this);
    }

    /// <summary>Calculates the rule's change to one property; null if the target doesn't have it, unless changes start from 0.</summary>
    PropertyCalcData? resultFor(BaseObject target, PropertyInfo entry, ref byte kind)
    {
        var result = PoolUtil.take<PropertyCalcData>();
        result.info = entry;
        result.last.Add(0);
        Type? propertyType = null;
        if (!mIsFromParent && !target.getProperty(entry.id, result.last, out propertyType))
        {
            PoolUtil.returnToPool(result);
            return null;
        }

        entry.total.Clear();
        if (PropertyBase.isFloatArray(propertyType))
            replaceAll(result);
        else if (string.IsNullOrEmpty(entry.valList[0].str))
            change(target, result, isSwitch: propertyType == typeof(bool), ref kind);

        if (result.last.Count == 0) result.last.Add(0);
        if (result.val.Count == 0) result.val.AddRange(result.last);
        if (entry.total.Count == 0) entry.total.Add(0);
        result.type = kind;
        return result;
    }

    // Vectors and arrays are set, not added to.
    void replaceAll(PropertyCalcData result)
    {
        var numbers = result.info.valList[0].vals;
        for (int i = 0; i < result.last.Count; i++)
        {
            float current = result.last[i];
            float targetValue = i < numbers.Count ? numbers[i] * factor : current;
            result.val.Add(targetValue);
            result.info.total.Add(targetValue - current);
        }
    }

    void change(BaseObject target, PropertyCalcData result, bool isSwitch, ref byte kind)
    {
        var entry = result.info;
        if (isSetOnly(entry.id))
        {
            result.val.AddRange(entry.valList[0].vals);
            result.last[0] = result.val[0];
            return;
        }

        if (!_doPropertyCalc(target, entry.id, entry)) return;

        // A boolean is set to the amount; a number is increased by it.
        float current = result.last[0];
        float amount = amountFor(target, entry, current, ref kind) * factor;
        result.val.Add(isSwitch ? amount : current + amount);
        entry.total.Add(isSwitch ? amount - current : amount);
    }

    float amountFor(BaseObject target, PropertyInfo entry, float current, ref byte kind)
    {
        if (DamageManager.getSingletonPtr().getCalcFunc() is { } formula) return formula(this, target, entry, ref kind);
        if (linkRule?.getProperty(entry.id) is { } linked) return linked.total.FirstOrDefault();

        var value = entry.valList[0];
        fill(linkValues, current);
        fill(factorValues, 1);
        ConditionProperty.getPropertyValue(target, value.linkId, linkValues, creator);
        ConditionProperty.getPropertyValue(target, value.factorId, factorValues, creator);
        return value.getValue(linkValues.FirstOrDefault(), factorValues.FirstOrDefault(1));
    }

    static void fill(List<float> list, float only)
    {
        list.Clear();
        list.Add(only);
    }
}
