namespace UI;

/// <summary>Names on the map, in the colour of what their owner is to the player.</summary>
public static class UIMapWidgetHelper
{
    const string Mine = "47cf57";
    const string Ally = "4095ff";
    const string Stranger = "fb9b9e";
    const string Tag = "FFD675FF";

    /// <summary>The name at a city: its lord's, or a text that says that it is the player's own.</summary>
    public static string GetNameColorText(EntityInfo entity) =>
        entity.IsPlayerSelfOwned
            ? ColorText.FormatColorText(LocalizationMgr.Get("Castle_Nameboard_Mine"), Mine)
            : GetPlayerNameWithColor(entity);

    /// <summary>The owner's name, behind the tag of the alliance.</summary>
    public static string GetPlayerNameWithColor(EntityInfo entity)
    {
        string color = entity.IsPlayerSelfOwned ? ColorText.GREEN
            : entity.IsAlly ? Ally
            : Stranger;
        return ColorText.FormatColorText(entity.owner?.name, color, Tag, entity.owner?.unionNickName);
    }
}
