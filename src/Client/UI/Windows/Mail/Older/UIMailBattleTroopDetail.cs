namespace UI;

public sealed class UIMailBattleTroopDetailData : PopupData
{
    public required IReadOnlyList<PlayerLoseDetail> Data;
}

/// <summary>The soldiers of one side by troop. A toggle on each troop's bar collapses its list of soldiers.</summary>
[Popup("Mail/ui1307TroopsDetail")]
public sealed class UIMailBattleTroopDetail : HistoricPopup
{
    [PopupField("Content/board/scroll_view/view_port/content")] SceneObject list;
    [PopupField("Content/board/scroll_view/content/PlayerTroops")] SceneObject playerRow;

    protected override void OnLoad()
    {
        playerRow.Active = false;
    }

    protected override void OnShown()
    {
        foreach (var old in list.Children.ToList()) old.Destroy();

        foreach (var loss in ((UIMailBattleTroopDetailData)InitData!).Data)
        {
            var row = playerRow.Clone(list);
            row.Active = true;
            ShowPlayer(row, loss);
        }
    }

    static void ShowPlayer(SceneObject row, PlayerLoseDetail loss)
    {
        var player = loss.player ?? new();
        var bar = row.Child("Player");
        UIHelper.SetImage(bar.Get<Image>("Playerhead/LvBg"), MailFormatter.GetBattlePlayerIconDisplayKey(player), "PlayerHead");
        bar.Get<Text>("Playerhead/LvTxt").Value = $"{player.cityLv}";
        bar.Get<Text>("PlayerName").Value = player.playerName;
        ShowCounts(bar, loss.soldiers, UIStringUtils.ExchangeCostValue);

        var kinds = row.Child("Cont");
        var knownKinds = loss.soldiers
            .Select(stat => (Stat: stat, Kind: CH<CSoldier>.I(stat.cfgID)))
            .Where(soldier => soldier.Kind != null && CH<CSoldierCategory>.I(soldier.Kind.Category) != null)
            .OrderByDescending(soldier => soldier.Kind!.Power)
            .ToList();
        UIHelper.FillList(kinds, knownKinds, (line, kind) => ShowKind(line, kind.Stat, kind.Kind!));

        var fold = bar.Get<Toggle>("BtnShowMore");
        fold.On = true;
        fold.Changed = isOpen => kinds.Active = isOpen;
        kinds.Active = true;
    }

    static void ShowKind(SceneObject line, MCBLDSoldierStat stat, CSoldier kind)
    {
        UIHelper.SetImage(line.Get<Image>("TroopsIcon"), kind.DisplayKey);
        line.Get<Text>("TroopsLv/Num").Value = UIStringUtils.ExchangeCostValue(kind.Lvl);
        line.Get<Text>("TroopsName").Value = CH<CSoldierCategory>.I(kind.Category)!.Name;
        ShowCounts(line, [stat], count => PublicFunc.FormatNumber(count));
    }

    /// <summary>Shows the counts: total, killed, badly wounded, lightly wounded and remaining.</summary>
    static void ShowCounts(SceneObject row, IReadOnlyList<MCBLDSoldierStat> soldiers, Func<long, string> write)
    {
        long total = soldiers.Sum(kind => (long)kind.maxNum);
        long dead = soldiers.Sum(kind => (long)kind.dead);
        long serious = soldiers.Sum(kind => (long)kind.serious);
        long minor = soldiers.Sum(kind => (long)kind.minor);
        foreach (var (i, count) in new[] { total, dead, serious, minor, total - dead - serious - minor }.Index())
            row.Get<Text>($"txt{i + 1}").Value = write(count);
    }
}
