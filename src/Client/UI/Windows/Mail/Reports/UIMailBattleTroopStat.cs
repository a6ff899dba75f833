namespace UI;

public sealed class UIBattleBuffInfosData : PopupData
{
    public required MCBBBuffInfo Atk, Def;

    /// <summary>Whether the reader was on the defending side.</summary>
    public bool isDefender;
}

/// <summary>Bonuses of both sides of a fight, the reader's first. Arrows show which of the reader's are better or worse.</summary>
[Beside(typeof(UIMailBattleReport), typeof(UIMailDetail))]
[Popup("Mail/ui1303ForceGain")]
public sealed class UIMailBattleTroopStat : HistoricPopup
{
    [PopupField("centre_other/board/left_bk")] SceneObject left;
    [PopupField("centre_other/board/right_bk")] SceneObject right;

    public override bool PopBackEnabled => true;

    protected override void OnShown()
    {
        var sides = (UIBattleBuffInfosData)InitData!;
        var (own, other) = sides.isDefender ? (sides.Def, sides.Atk) : (sides.Atk, sides.Def);
        ShowSide(left, own, other);
        ShowSide(right, other, other);
    }

    /// <param name="compared">The side to compare with. If this is the same side, no arrows are shown.</param>
    static void ShowSide(SceneObject node, MCBBBuffInfo side, MCBBBuffInfo compared)
    {
        UIHelper.SetImage(node.Get<Image>("PlayerInfo/Head/Icon"), HeadOf(side), "PlayerHead");
        node.Get<Text>("PlayerInfo/PlayerName").Value = MailFormatter.GetHisBattlePlayerTitle(side, isNeedUnionNickColor: false);
        UIHelper.FillList(node.Child("canvas/scroll_view/Layout"), side.buffs.Count, (row, i) =>
            ShowBonus(row, side.buffs[i], compared.buffs.ElementAtOrDefault(i)?.Value ?? 0));
    }

    static int HeadOf(MCBBBuffInfo side) =>
        MailFormatter.GetBattlePlayerIconDisplayKey(new() { typ = side.typ, npcTroopCfgID = side.npcTroopCfgID, icon = side.icon });

    static void ShowBonus(SceneObject row, ReportBuff bonus, int other)
    {
        string value = $"{bonus.Value / 100f:F1}%";
        row.Get<Text>("txt_describe").Value = LocalizationMgr.Get(bonus.BuffLocale);
        row.Get<Text>("lab_num").Value = bonus.Value == other ? value : UIHelper.Colored(value, bonus.Value > other ? "good" : "bad");
        row.Child("ArrowUp").Active = bonus.Value > other;
        row.Child("ArrowDown").Active = bonus.Value < other;
    }
}
