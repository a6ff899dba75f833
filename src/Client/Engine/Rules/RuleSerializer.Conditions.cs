/*
 * Turns the text of conditions into Condition objects. parsePassiveConditions stores the name
 * callback and fills a new group; parseConditions fills any list. The latter cuts the text at its
 * joiners, lets parseComparison build each condition and records how it joins the one before. An
 * unknown name spoils only its own comparison, but malformed text replaces the whole list with one
 * ConditionNever. Names are resolved through the static callback, so without one they all count as
 * unknown.
 */
using System.Text.RegularExpressions;
using static GameEngine.ConditionOperator;

namespace GameEngine;

// The text of a condition consists of comparisons joined by "++" (and) or "||" (or): "gift1>0++reward2==0||gift4<0.5%gift5".
// "gift3==5*" is true for every multiple of 5 except 0.
public sealed partial class RuleSerializer
{
    /// <summary>
    /// Two-character signs must precede their one-character prefixes, because both Split and First
    /// take the earliest match in this order. With "&gt;" first, "gift1&gt;=3" would split into
    /// "gift1" and "=3", which isn't a number.
    /// </summary>
    static readonly (string Sign, ConditionOperator Operator)[] msOperators =
        [("==", CO_Equal), ("!=", CO_NotEqual), (">=", CO_GreaterEqual), ("<=", CO_LessEqual), (">", CO_Greater), ("<", CO_Less)];

    static readonly string[] msSigns = [.. msOperators.Select(entry => entry.Sign)];

    /// <summary>Appends a group with the conditions of both texts. If the first text is a single space, appends nothing.</summary>
    /// <param name="place">Where the texts come from, such as "red dot 12". Used for the log.</param>
    public static void parsePassiveConditions(
        CharacterRelation r, string? triggerConditions, string? conditions, List<ConditionInfo> grplist, OnConvertFun? fun,
        string place = "")
    {
        if (triggerConditions == " ") return;

        // Stays set after the call, so later parsing of rules and conditions resolves names
        // through it until it is replaced.
        onConvertFun = fun;
        var group = new ConditionInfo { relation = r };
        grplist.Add(group);
        if (!parseConditions(CharacterRelation.CR_Myself, triggerConditions, group.list, isPassive: true, place))
            return;

        // Runs before the second text is parsed, so the ids cover only properties of the trigger
        // conditions.
        group.ids.AddRange(group.list.OfType<ConditionProperty>().Select(condition => condition.getPropertyID()).Distinct());
        parseConditions(CharacterRelation.CR_Myself, conditions, group.list, isPassive: true, place);
    }

    /// <summary>
    /// Appends a condition for each comparison; one with an unknown property never passes. If the text can't be parsed, logs an error,
    /// returns false and makes sure that the list never passes.
    /// </summary>
    public static bool parseConditions(CharacterRelation r, string? text, List<Condition> list, bool isPassive = false, string place = "")
    {
        if (string.IsNullOrWhiteSpace(text)) return true;

        text = text.ToLowerInvariant();
        bool isFirst = true;
        foreach (var range in joiners().EnumerateSplits(text))
        {
            string piece = text[range];
            // A joiner at either end, as in "gift1>0||", leaves an empty piece.
            if (piece == "") continue;

            int start = range.Start.Value;
            try
            {
                var condition = parseComparison(r, piece) ?? reportUnknownProperty(text, start, place);
                // The character before a later piece ends its joiner, so it is "|" or "+". The
                // first condition keeps its default logic.
                if (!isFirst) condition.setLogic(text[start - 1] == '|' ? LogicType.LT_Or : LogicType.LT_And);
                list.Add(condition);
                isFirst = false;
            }
            catch (System.Exception fault) when (fault is FormatException or OverflowException)
            {
                report(text, start, place, fault.Message);
                // Gives up the conditions parsed so far, since a shortened list could pass where
                // the full text wouldn't.
                PoolUtil.returnAllToPool(list);
                list.Add(new ConditionNever());
                return false;
            }
        }

        return true;
    }

    /// <summary>Returns null if there is no property with that name.</summary>
    static Condition? parseComparison(CharacterRelation relation, string piece)
    {
        if (piece.Split(msSigns, StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries) is not [var left, var right])
            throw new FormatException("Expected a name, a comparison and a number.");

        // "0.5%gift5" gives "0.5" and "gift5", a ratio; "5*" gives "5" and "", a multiple; "5"
        // gives one field, a plain number.
        string[] fields = right.Split('%', '*');
        if (!tryParseNumber(fields[0], out float number))
            throw new FormatException("Expected a number after the comparison.");

        var owner = DamageRuleType.DR_None;
        int propertyId = convertProperty(stripDataId(left, out int dataId), isItem: false, ref owner);
        if (propertyId == 0) return null;

        var kind = ValueType.VT_Num;
        if (fields.Length == 2) kind = right.Contains('%') ? ValueType.VT_Ratio : ValueType.VT_Times;

        var link = kind == ValueType.VT_Ratio ? new PropertyId() : null;
        if (link != null) _parsePropertyId(link, fields[1], isItem: false);

        // The callback may have changed the owner to a type without a ConditionProperty. The
        // exception then makes parseConditions reject the whole text.
        if (ConditionManager.getSingletonPtr().createCondition(conditionTypeOf(owner)) is not ConditionProperty condition)
            throw new FormatException("Only properties of characters can be tested.");

        condition.setDataId((uint)dataId);
        condition.setCharacterRelation(relation);
        condition.setValue(number);
        condition.setPropertyID(propertyId, [number], kind, link, new PropertyId(), isRecover: link != null && number == 0);
        condition.setOperator(msOperators.First(entry => piece.Contains(entry.Sign)).Operator);
        return condition;
    }

    static ConditionType conditionTypeOf(DamageRuleType owner) => owner switch
    {
        DamageRuleType.DR_Character => ConditionType.CT_Character,
        DamageRuleType.DR_Skill => ConditionType.CT_Skill,
        DamageRuleType.DR_Buff => ConditionType.CT_Buff,
        DamageRuleType.DR_Item => ConditionType.CT_Item,
        _ => ConditionType.CT_NONE,
    };

    /// <summary>
    /// Keeps the comparison's place in the list, so that its neighbours keep their joiners and
    /// parsing goes on.
    /// </summary>
    static ConditionNever reportUnknownProperty(string text, int start, string place)
    {
        report(text, start, place, "There is no property with this name.");
        return new ConditionNever();
    }

    static void report(string text, int start, string place, string reason)
    {
        string excerpt = text.Substring(start, Math.Min(40, text.Length - start));
        string of = place == "" ? "" : $" of {place}";
        LogManager.writeError(
            $"The condition{of} is invalid at character {start + 1}, \"{excerpt}\": {reason}", "RuleSerializer::parseConditions");
    }

    /// <summary>
    /// A single "+" or "|" doesn't match, so "gift1&gt;+5" stays one piece with the number 5.
    /// </summary>
    [GeneratedRegex(@"\|\||\+\+")]
    private static partial Regex joiners();
}
