namespace UI;

public sealed class BattleBuffDetailData : PopupData
{
    public required MailContentBattleButton Data;

    /// <summary>Power of the reader's side, even if it was defending.</summary>
    public required long Power_Atk;

    /// <summary>The power of the other side.</summary>
    public required long Power_Def;

    /// <inheritdoc cref="BattleReport.IsAttacker"/>
    public required bool IsAtk;
}

/// <summary>Compares the bonuses of both sides.</summary>
[Beside(typeof(UIMailBattleReport), typeof(UIMailDetail))]
[Popup("Mail/UIMailReport_Buff")]
public sealed class UIMailReport_Buff : HistoricPopup
{
    static readonly Color better = Color.Parse("#26F826"), worse = Color.Parse("#FF0000");

    [PopupField("Root/Info_Hero/Me")] SceneObject mySide;
    [PopupField("Root/Info_Hero/Enemy")] SceneObject otherSide;
    [PopupField("Root/BuffList/ScrollView")] SkelnLoopListView list;

    public override bool PopBackEnabled => true;

    protected override void OnShown()
    {
        var shown = (BattleBuffDetailData)InitData!;
        MCBBBuffInfo attackers = shown.Data.atk ?? new();
        MCBBBuffInfo defenders = shown.Data.def ?? new();
        var (mine, theirs) = shown.IsAtk ? (attackers, defenders) : (defenders, attackers);
        ShowSide(mySide, mine, shown.Power_Atk);
        ShowSide(otherSide, theirs, shown.Power_Def);

        var rows = TableSet.Current.All<CBuffContrast>().Where(row => PropertyOf(row) != null).ToList();
        var myBonuses = mine.GetBuffDic();
        var theirBonuses = theirs.GetBuffDic();
        list.SetRows(rows, (row, bonus) =>
            ShowBonus(row, bonus, myBonuses.GetValueOrDefault(bonus.Id), theirBonuses.GetValueOrDefault(bonus.Id)));
        list.MovePanelToItemIndex(0);
    }

    static void ShowSide(SceneObject node, MCBBBuffInfo side, long power)
    {
        ReportPortraits.Show(node.Child("Head_q5"), side);
        node.Get<Text>("lab_name").Value = MailFormatter.GetHisBattlePlayerTitle(side, isNeedUnionNickColor: true);
        node.Get<Text>("lab_Power").Value = UIStringUtils.ExchangeValue(power);
    }

    static void ShowBonus(SceneObject row, CBuffContrast bonus, float mine, float theirs)
    {
        row.Get<Text>("BuffName").Value = LocalizationMgr.Get(bonus.BuffText);
        bool isPercent = PropertyOf(bonus) is { ValueType: not 0 };
        ShowValue(row.Get<Text>("Value_Me"), mine, theirs);
        ShowValue(row.Get<Text>("Value_Enemy"), theirs, mine);

        void ShowValue(Text text, float value, float other)
        {
            text.Color = value == 0 || value == other ? Color.White
                : value > other ? better
                : worse;
            string figure = isPercent ? $"{Number(value * 100)}%" : Number(value);
            text.Value = value <= 0 ? "-" : $"{bonus.NumSymbol}{figure}";
        }
    }

    /// <summary>Property that determines how a bonus is formatted. Bonuses without one aren't shown.</summary>
    static CBuffProperty? PropertyOf(CBuffContrast bonus) => CH<CBuffProperty>.I(bonus.BuffId.FirstOrDefault());

    /// <summary>Rounds to two decimals, since sums of the values aren't exact.</summary>
    static string Number(float value) => value.ToString("0.##");
}
