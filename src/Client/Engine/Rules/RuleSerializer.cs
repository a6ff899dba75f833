using System.Globalization;
using static GameEngine.CharacterRelation;

namespace GameEngine;

/// <summary>Parses the texts of conditions and rules in config tables. Neither can be nested.</summary>
public sealed partial class RuleSerializer : Serializer
{
    /// <summary>
    /// Returns the id of the property with that lower-case name, or 0 if there is none. May also change the type of object that has the
    /// property.
    /// </summary>
    public delegate int OnConvertFun(string name, bool isItem, ref DamageRuleType type);

    static OnConvertFun? onConvertFun;

    /// <summary>Calls the callback that was last passed to <see cref="parsePassiveConditions"/>.</summary>
    public static int convertProperty(string id, bool isItem, ref DamageRuleType type)
    {
        type = isItem ? DamageRuleType.DR_Item : DamageRuleType.DR_Character;
        return onConvertFun?.Invoke(id, isItem, ref type) ?? 0;
    }

    public static CharacterRelation convertRelation(int number) => number switch
    {
        0 => CR_Enemy,
        1 => CR_Ally,
        2 => CR_Myself,
        3 => CR_Attack,
        4 => CR_All,
        6 => CR_Kill,
        7 => CR_Lock,
        8 => CR_Parent,
        _ => CR_Null,
    };

    public static SearchAreaType convertAreaType(int number) => number switch
    {
        0 => SearchAreaType.SA_Point,
        1 or 2 => SearchAreaType.SA_Fan,
        3 or 4 or 5 => SearchAreaType.SA_Rect,
        _ => SearchAreaType.SA_None,
    };

    public static byte convertGroup(byte group) => group;

    /// <summary>
    /// Parses the name of a property, as in "{2}@attack". Both prefixes are optional: an item's position in the bag, and "@" for a
    /// property of the creator.
    /// </summary>
    public static void _parsePropertyId(PropertyId id, string text, bool isItem)
    {
        if (text == "") return;

        string name = stripDataId(text, out id.dataId);
        id.isFromCreator = name.StartsWith('@');
        id.id = convertProperty(name.TrimStart('@').ToLowerInvariant(), isItem, ref id.type);
    }

    static string stripDataId(string text, out int dataId)
    {
        int brace = text.IndexOf('}');
        if (brace < 1 || !int.TryParse(text.AsSpan(1, brace - 1), out dataId)) dataId = 0;
        return text[(brace + 1)..];
    }

    static bool tryParseNumber(string text, out float number) =>
        float.TryParse(text, NumberStyles.Float, null, out number);
}
