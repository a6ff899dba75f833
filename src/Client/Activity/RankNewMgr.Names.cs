namespace Logic;

// Names, pictures and flags of entries in a ranking, with defaults for entries without data.
public sealed partial class RankNewMgr
{
    const string Nobody = "Rank_text_1";
    const int DefaultAvatar = 2000;

    /// <summary>Row of the flag for entries whose data contains none.</summary>
    const int DefaultFlag = 0;

    /// <summary>Whether the ranking consists of players. All others that the game requests consist of alliances.</summary>
    public static bool IsPlayerRanking(RankType type) => type
        is RankTypePower or RankTypeStage or RankTypePlayerMobilize or RankTypePlayerArena
        or RankTypeCcityGuard or RankTypeUnionWarDamage or RankTypeUnionWarPoint or RankTypeKingWarDamage;

    public static string? GetPlayerName(RankItem? rank) => rank?.Meta?.PlayerName;

    public static string? GetAllianceName(RankItem? rank) => rank?.Meta?.UnionName;

    public static string GetAllianceNickName(RankItem? rank) => rank?.Meta?.UnionNickName ?? LocalizationMgr.Get(Nobody);

    /// <summary>
    /// The name as rich text, optionally preceded by the alliance's tag. An alliance without a tag is treated as having no name.
    /// </summary>
    public static string GetName(RankItem? rank, RankType type, bool needAllianceNickName = true)
    {
        if (rank?.Meta is not { } meta) return LocalizationMgr.Get(Nobody);

        string? tag = meta.UnionNickName;
        string? allianceName = tag == null ? null : meta.UnionName;
        string? name = IsPlayerRanking(type) ? meta.PlayerName : allianceName;
        if (name == null) return LocalizationMgr.Get(Nobody);
        if (!needAllianceNickName || string.IsNullOrEmpty(tag)) return UIHelper.PlainName(name);

        return UIHelper.Tagged(UIHelper.PlainName(tag), UIHelper.PlainName(name), ColorText.YELLOW);
    }

    /// <summary>Shows the player's uploaded picture or avatar, with a special frame for owners of the permanent card.</summary>
    public static void ShowAvatar(HeadIconWidget head, RankItem? rank)
    {
        GetPlayerHeadIcon(rank, out int iconId, out string iconUrl);
        if (iconUrl == "")
            head.InitData(iconId);
        else
            head.InitData(iconUrl);
        head.SetFrame(GetIsForeverCard(rank));
    }

    /// <param name="iconUrl">Empty unless the player uses an uploaded picture.</param>
    public static void GetPlayerHeadIcon(RankItem? rank, out int iconId, out string iconUrl)
    {
        iconUrl = rank?.Meta?.CustomHead ?? "";
        iconId = iconUrl != "" ? 0 : rank?.Meta?.AvatarCfgID ?? DefaultAvatar;
    }

    public static bool GetIsForeverCard(RankItem? rank) => rank?.Meta?.IsForeverCard == true;

    /// <summary>The flag's display key; 0 for none.</summary>
    public static int GetNationalFlag(RankItem? rank, bool isPerson)
    {
        if (rank?.Meta is not { } meta) return 0;

        // For players this is the row's id, for alliances the language that the row stands for.
        var row = !isPerson && meta.NationalFlag is { } language
            ? LAllianceMgr.I.LanCfgMap.GetValueOrDefault(language)
            : CH<CNationFlag>.I(meta.NationalFlag ?? DefaultFlag);
        return row?.DisplayKey ?? 0;
    }

    /// <summary>The flag packed into one number; 0 for none.</summary>
    public static uint GetAllianceFlag(RankItem? rank) => rank?.Meta?.UnionFlag ?? 0;

    public static int GetHeroIdFromMeta(RankItem? rank) => rank?.Meta?.HeroID ?? 0;

    public static bool GetIsRobotFromMeta(RankItem? rank) => rank?.Meta?.IsRobot == true;
}
