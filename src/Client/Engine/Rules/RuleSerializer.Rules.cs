namespace GameEngine;

// The text of a rule consists of entries separated by commas, each "property:value/link/factor/extend": "hp:-0.2%/@attack,mp:5".
// If the factor begins with "!", the value is divided by it.
public sealed partial class RuleSerializer
{
    /// <summary>Rules of the text that is being parsed. All entries of the same type are combined in one rule.</summary>
    static readonly OrderedDictionary<DamageRuleType, DamageRule> msRules = [];

    /// <summary>
    /// For each rule text, takes the values at the same index of the other lists. If a list is too short, its last value is used.
    /// </summary>
    public static void parseRules(
        int[]? delayList, int[]? stepList, int[]? relationList, int[]? grpList, int[]? partList, int[]? condRelationList,
        string[]? conditionList, string[]? ruleList, List<DamageRule> list, int origin, int[]? objList)
    {
        const int Myself = 2;
        for (int i = 0; i < ruleList?.Length; i++)
        {
            T at<T>(T[]? values, T fallback) => values is { Length: > 0 } ? values[Math.Min(i, values.Length - 1)] : fallback;

            _parseRule(
                delay: at(delayList, 0),
                step: at(stepList, 0),
                relation: (byte)at(relationList, 0),
                grp: (byte)at(grpList, 0),
                part: (byte)at(partList, 0),
                cr: convertRelation(at(condRelationList, Myself)),
                condition: at(conditionList, ""),
                rule: ruleList[i]?.ToLowerInvariant(),
                list,
                origin,
                obj: at(objList, 0));
        }
    }

    /// <summary>
    /// Delay and step are in ten-thousandths of a second. With a step of 0, the rule runs once; with -1, every frame. If obj isn't 0, the
    /// rule is about items.
    /// </summary>
    public static void _parseRule(
        float delay, float step, byte relation, byte grp, byte part, CharacterRelation cr, string? condition, string? rule,
        List<DamageRule> list, int origin, int obj)
    {
        if (string.IsNullOrEmpty(rule)) return;

        var timeType = step switch
        {
            0 => TimerEventType.TEVE_ONCE,
            -1 => TimerEventType.TEVE_ALWAYS,
            _ => TimerEventType.TEVE_DELAY,
        };
        msRules.Clear();
        foreach (string entry in stripDataId(rule, out _).Split(','))
        {
            if (entry.Split(':') is not [var name, var value]) continue;

            var type = DamageRuleType.DR_None;
            int id = convertProperty(name, isItem: obj != 0, ref type);
            if (id == 0) continue;

            var created = _getRule(type, origin, timeType, delay, step, convertRelation(relation), convertGroup(grp), part, cr, condition);
            if (created != null && name is not ("buff" or "npc"))
                addValue(created, id, value.Split('/'), isItem: obj != 0);
        }

        list.AddRange(msRules.Values);
    }

    public static DamageRule? _getRule(
        DamageRuleType type, int origin, TimerEventType tvType, float delay, float step, CharacterRelation kind, byte grp, byte part,
        CharacterRelation cr, string? conditions)
    {
        if (msRules.TryGetValue(type, out var rule)) return rule;

        rule = DamageRuleManager.getSingletonPtr().createRule(type);
        if (rule == null) return null;

        if (rule is DamageRuleCharacter character)
        {
            character.setFromParent(origin == 1);
            character.setFromKind((byte)origin);
        }

        rule.setSource(true);
        rule.setTimeType(tvType);
        rule.setTime(delay / Attribute.FloatRatio, step / Attribute.FloatRatio);
        rule.setRelation(kind);
        rule.setGroup(grp);
        rule.setPart(part);
        parseConditions(cr, conditions, rule.getConditionList());
        msRules[type] = rule;
        return rule;
    }

    /// <summary>
    /// Parses plain numbers ("7 8 9"), a ratio ("20%[0~50]") or a range ("5^2[1~10]"). Any other text counts as 0 and is returned as the
    /// source.
    /// </summary>
    public static ValueType _parseProperty(string text, List<float> proVals, ref string? strSrc)
    {
        var (numbers, range) = text.Split('[') is [var before, var after] ? (before, after) : (text, "");

        if (numbers.Split('%') is [var share, _, ..])
        {
            if (!append(share, proVals))
            {
                strSrc = numbers;
                return ValueType.VT_Num;
            }

            _parsePropertyRange(range, proVals);
            return ValueType.VT_Ratio;
        }

        if (numbers.Split('^') is [var step, var amount, ..])
        {
            append(step, proVals);
            append(amount, proVals);
            _parsePropertyRange(range, proVals);
            return ValueType.VT_Range;
        }

        foreach (string number in numbers.Split(' '))
            if (!append(number, proVals)) strSrc = numbers;
        return ValueType.VT_Num;
    }

    public static void _parsePropertyRange(string text, List<float> proVals)
    {
        if (text.TrimEnd(']').Split('~') is not [var lower, var upper]) return;

        append(lower, proVals);
        append(upper, proVals);
    }

    static void addValue(DamageRule rule, int id, string[] fields, bool isItem)
    {
        List<float> numbers = [];
        string? source = null;
        var kind = _parseProperty(fields[0], numbers, ref source);

        PropertyId link = new(), factor = new();
        if (fields.Length > 1 && fields[1] != "0") _parsePropertyId(link, fields[1], isItem);

        string factorText = fields.ElementAtOrDefault(2) ?? "";
        _parsePropertyId(factor, factorText.TrimStart('!'), isItem);
        rule.addProperty(
            id, source, numbers, kind, link, factor, isInverse: factorText.StartsWith('!'), fields.ElementAtOrDefault(3), isRecover: false);
    }

    static bool append(string text, List<float> numbers)
    {
        bool isNumber = tryParseNumber(text, out float number);
        numbers.Add(number);
        return isNumber;
    }
}
