namespace GameEngine;

// Working out, writing and undoing the changes of one target.
public abstract partial class DamageRule
{
    // Made once, since damages tick often.
    readonly List<float> linkValues = [];
    readonly List<float> factorValues = [];
    readonly List<float> presentValues = [];

    readonly List<PropertyCalcData> propertyCalcDatas = [];

    /// <summary>What the rule would make of each property that the target has. The list serves until the next call.</summary>
    public List<PropertyCalcData> getPropertyCalcDataList(BaseObject target)
    {
        PoolUtil.giveBackAll(propertyCalcDatas);
        byte kind = 0;
        foreach (var entry in mPropertyList.Values)
        {
            var result = PoolUtil.take<PropertyCalcData>();
            result.info = entry;
            result.last.Add(0);

            Type? propertyType = null;
            if (!mIsFromParent && !target.getProperty(entry.id, result.last, out propertyType))
            {
                PoolUtil.giveBack(result);
                continue;
            }

            propertyCalcDatas.Add(result);
            result.type = kind;
            workOut(target, result, propertyType);

            // The kind of the blow holds for the properties that follow, too.
            kind = result.type;
            if (kind == DamageManager.KindMiss)
            {
                PoolUtil.giveBackAll(propertyCalcDatas);
                break;
            }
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

    /// <summary>Whether the entry's value is worked out for this object; else the property stays as it is.</summary>
    protected virtual bool _doPropertyCalc(BaseObject obj, int proId, PropertyInfo info) => true;

    /// <summary>Whether the property takes the entry's numbers as they stand, which is no change that could be undone.</summary>
    protected virtual bool isState(int proId) => false;

    protected void write(BaseObject obj, PropertyCalcData result)
    {
        var value = result.info.valList[0];
        obj.setProperty(result.info.id, result.val, this, value.str, value.extend);
    }

    /// <summary>Notes what a change really came to. A limit may have let less through, and only that may be undone.</summary>
    protected void noteRealChange(BaseObject obj, PropertyCalcData result)
    {
        if (obj.getProperty(result.info.id, presentValues, out _) && presentValues is [var now, ..])
            result.info.total[0] = now - result.last[0];
    }

    protected void undo(BaseObject obj, PropertyInfo entry)
    {
        if (!obj.getProperty(entry.id, presentValues, out _)) return;

        int count = Math.Min(presentValues.Count, entry.total.Count);
        for (int i = 0; i < count; i++) presentValues[i] -= entry.total[i];
        obj.setProperty(entry.id, presentValues, this);
    }

    /// <summary>Fills in the new values, and in the entry by how much they differ from the last ones.</summary>
    void workOut(BaseObject target, PropertyCalcData result, Type? propertyType)
    {
        var entry = result.info;
        entry.total.Clear();
        bool isNumber = string.IsNullOrEmpty(entry.valList[0].str);
        if (PropertyBase.isFloatArray(propertyType))
            workOutAll(result);
        else if (isNumber && isState(entry.id))
            takeState(result);
        else if (isNumber && _doPropertyCalc(target, entry.id, entry))
            workOutOne(target, result, isSwitch: propertyType == typeof(bool));

        if (result.last.Count == 0) result.last.Add(0);
        if (result.val.Count == 0) result.val.AddRange(result.last);
        if (entry.total.Count == 0) entry.total.Add(0);
    }

    // Vectors and arrays are set, not added to.
    void workOutAll(PropertyCalcData result)
    {
        var numbers = result.info.valList[0].vals;
        for (int i = 0; i < result.last.Count; i++)
        {
            float last = result.last[i];
            float value = i < numbers.Count ? numbers[i] * factor : last;
            result.val.Add(value);
            result.info.total.Add(value - last);
        }
    }

    static void takeState(PropertyCalcData result)
    {
        result.val.AddRange(result.info.valList[0].vals);
        result.last[0] = result.val[0];
    }

    // A switch is set to the amount; a number has it added.
    void workOutOne(BaseObject target, PropertyCalcData result, bool isSwitch)
    {
        float amount = amountFor(target, result) * factor;
        float last = result.last[0];
        result.val.Add(isSwitch ? amount : last + amount);
        result.info.total.Add(isSwitch ? amount - last : amount);
    }

    float amountFor(BaseObject target, PropertyCalcData result)
    {
        var entry = result.info;
        if (DamageManager.getSingletonPtr().getCalcFunc() is { } formula) return formula(this, target, entry, ref result.type);
        if (linkRule?.getProperty(entry.id) is { } linked) return linked.total.FirstOrDefault();

        var value = entry.valList[0];
        fill(linkValues, result.last[0]);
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
