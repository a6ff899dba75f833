namespace UI;

/// <summary>A player's row in the arena, with place, portrait, flag, name and points.</summary>
sealed class ArenaRow(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("RankText")] Text place;
    [PopupField("name")] Text label;
    [PopupField("Icon")] Image flag;
    [PopupField("Head_q5")] SceneObject head;

    PlayerIconWidget? portrait;

    public void Show(RankItem rank, Text points, Action<RankItem> onHead)
    {
        place.Value = $"{rank.place}";
        ArenaRankDisplay.ShowName(label, rank);
        ArenaRankDisplay.ShowFlag(flag, rank);
        points.Value = $"{rank.score}";

        portrait ??= new PlayerIconWidget(head);
        RankNewMgr.ShowAvatar(portrait, rank);
        portrait.AddListener(EventTriggerType.Click, (_, _) => onHead(rank));
    }

    /// <summary>Shows the player's own row, even if they have no points.</summary>
    public void ShowOwn(Text points)
    {
        var own = RankNewMgr.I.GetSelfRank(RankTypePlayerArena);
        place.Value = ArenaRankDisplay.OwnRankText(own);
        label.Value = own == null ? UIHelper.PlainName(LPlayer.I.PlayerName) : RankNewMgr.GetName(own, RankTypePlayerArena);
        ArenaRankDisplay.ShowFlag(flag, own);
        points.Value = $"{own?.score ?? 0}";
        head.GetOrAdd<SelfHeadIconCompent>();
    }
}
