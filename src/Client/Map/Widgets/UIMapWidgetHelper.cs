namespace UI;

/// <summary>Returns names for the map, coloured by the owner's relationship with the player.</summary>
public static class UIMapWidgetHelper
{
    const string Mine = "47cf57";
    const string Ally = "4095ff";
    const string Stranger = "fb9b9e";
    const string Tag = "FFD675FF";

    /// <summary>Returns the name at a city: that of its owner, or a text that marks the player's own.</summary>
    public static string GetNameColorText(EntityInfo entity) =>
        entity.IsPlayerSelfOwned
            ? ColorText.FormatColorText(LocalizationMgr.Get("Castle_Nameboard_Mine"), Mine)
            : GetPlayerNameWithColor(entity);

    /// <summary>Returns the owner's name, preceded by the tag of their alliance.</summary>
    public static string GetPlayerNameWithColor(EntityInfo entity)
    {
        string color = entity.IsPlayerSelfOwned ? ColorText.GREEN
            : entity.IsAlly ? Ally
            : Stranger;
        return ColorText.FormatColorText(entity.owner?.name, color, Tag, entity.owner?.unionNickName);
    }
}
