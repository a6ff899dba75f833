namespace UI;

/// <summary>
/// The head of the arena's two screens: the season's clock, the chest with its keys, and the ways to prizes, ranking and shop.
/// </summary>
sealed class ArenaBar : UIWidgetBase
{
    const int KeysOfChest = 4;

    [PopupField("time")] Text clock;
    [PopupField("Group/button1/Red_node")] SceneObject prizeDot;
    [PopupField("chest_di/Group")] SceneObject keys;

    readonly UIArenaBoxTips chest;

    /// <param name="tipsMask">Lies over all of the screen but this bar.</param>
    public ArenaBar(SceneObject root, SceneObject tipsMask) : base(root)
    {
        chest = new UIArenaBoxTips(root.Child("chest_di/Chest_tips"), tipsMask);
        root.Child("chest_di").OnClick(chest.ShowTips);
        root.Child("TipBtn").OnClick(ArenaDoors.ExplainRules);
        root.Child("Group/button1").OnClick(() => PopupManager.I.ShowPanel<UIArenaScoreReward>());
        root.Child("Group/button2").OnClick(() => PopupManager.I.ShowPanel<UIArenaRank>());
        root.Child("Group/button3").OnClick(() => PopupManager.I.ShowLayer<UIArenaShop>());
    }

    public void CloseChest() => chest.HideTips();

    public void ShowTime(string? text)
    {
        clock.SceneObject.Active = text != null;
        clock.Value = text ?? "";
    }

    public void ShowKeys()
    {
        var key = MetaConfig.Arena_Challenge_Win_keys_Strong_Rival[0];
        long held = PlayerAssetsMgr.I.GetAssetCountByTypID(key.Typ, key.Id);
        for (int slot = 1; slot <= KeysOfChest; slot++) keys.Get<Image>($"icon{slot}").Grey = slot > held;
    }

    public void ShowNews() => prizeDot.Active = ArenaGameData.I.CheckHaveScoreRewardCanGet();
}

/// <summary>Somebody in the arena: place, head, flag, name and points.</summary>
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
        ArenaFace.ShowName(label, rank);
        ArenaFace.ShowFlag(flag, rank);
        points.Value = $"{rank.score}";
        RankNewMgr.ShowHead(portrait ??= new PlayerIconWidget(head), rank);
        portrait.AddListener(EventTriggerType.Click, (_, _) => onHead(rank));
    }

    /// <summary>The player's own row, also without any points.</summary>
    public void ShowOwn(Text points)
    {
        var own = RankNewMgr.I.GetSelfRank(RankTypePlayerArena);
        place.Value = ArenaFace.OwnPlace(own);
        label.Value = own == null ? UIHelper.PlainName(LPlayer.I.PlayerName) : RankNewMgr.GetName(own, RankTypePlayerArena);
        ArenaFace.ShowFlag(flag, own);
        points.Value = $"{own?.score ?? 0}";
        head.GetOrAdd<SelfHeadIconCompent>();
    }
}

/// <summary>How somebody from the ranking is shown everywhere in the arena.</summary>
static class ArenaFace
{
    const int LastShownPlace = 1000;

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

    public static string OwnPlace(RankItem? own) => own switch
    {
        null or { score: <= 0 } => "-",
        { place: > LastShownPlace } => $"{LastShownPlace}+",
        _ => $"{own.place}",
    };
}
