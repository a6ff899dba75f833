namespace UI;

/// <summary>Common display of ranked players throughout the arena.</summary>
static class ArenaRankDisplay
{
    const int MaxShownRank = 1000;

    public static void ShowName(Text label, RankItem rank)
    {
        label.Value = RankNewMgr.GetName(rank, RankTypePlayerArena);
        label.Color = rank.ID == LPlayer.I.PlayerID ? Theme.Color("gain") : Color.White;
    }

    public static void ShowFlag(Image flag, RankItem? rank) => ShowFlag(flag, RankNewMgr.GetNationalFlag(rank, isPerson: true));

    public static void ShowFlag(Image flag, int displayKey)
    {
        flag.SceneObject.Active = displayKey != 0;
        if (displayKey != 0) UIHelper.SetImage(flag, displayKey, "Flag");
    }

    public static string OwnRankText(RankItem? own) => own switch
    {
        null or { score: <= 0 } => "-",
        { place: > MaxShownRank } => $"{MaxShownRank}+",
        _ => $"{own.place}",
    };
}
