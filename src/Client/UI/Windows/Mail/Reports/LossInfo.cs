namespace UI;

/// <summary>A troop's losses in a fight, with its player and a row for each kind of soldier.</summary>
public sealed class LossInfo_Player : Component
{
    const int ShortNumber = 2;

    public SceneObject Go_PlayerHead, Go_SoldierInfo;
    public SceneObject BtnTip_Total, BtnTip_Live, BtnTip_Hurt, BtnTip_Die;
    public Text Text_PlayerName, Text_TotalDamage, Text_Power;
    public Text Text_SoldierLive, Text_SoldierHurt, Text_SoldierDie;
    public Soldier_Slider SoldierSlider;

    /// <summary>Rows of the troop. The blocks of other troops are cloned from the first one, including its rows.</summary>
    [Cloned] List<LossInfo_Soldier> kinds = [];

    public void SetData(PlayerLoseDetail loss, UIMailReport_Loss panel)
    {
        var player = loss.player ?? new();
        ReportPortraits.Show(Go_PlayerHead, player);
        Text_PlayerName.Value = MailFormatter.GetHisBattlePlayerTitle(player, isNeedUnionNickColor: true);
        Text_TotalDamage.Value = UIStringUtils.ExchangeValue(loss.Dam, ShortNumber);

        var toll = Casualties.Of(loss);
        Text_Power.Value = UIStringUtils.ExchangeValue(toll.Total, ShortNumber);
        Text_SoldierLive.Value = UIStringUtils.ExchangeValue(toll.Left, ShortNumber);
        Text_SoldierHurt.Value = UIStringUtils.ExchangeValue(toll.Hurt, ShortNumber);
        Text_SoldierDie.Value = UIStringUtils.ExchangeValue(toll.Dead, ShortNumber);
        SoldierSlider.SetSlider(toll.Left, toll.Hurt, toll.Dead);

        while (kinds.Count < loss.soldiers.Count)
            kinds.Add(Go_SoldierInfo.Clone(SceneObject).Get<LossInfo_Soldier>());
        foreach (var (i, row) in kinds.Index())
        {
            row.SceneObject.Active = i < loss.soldiers.Count;
            if (i < loss.soldiers.Count) row.SetData(loss.soldiers[i], panel);
        }
    }

    protected override void OnCreate()
    {
        UIBubbleTipsMgr.ExplainOnClick(BtnTip_Live, "Mail_War_Report_Remaining");
        UIBubbleTipsMgr.ExplainOnClick(BtnTip_Total, "Mail_War_Report_Total_Number_Troops");
        UIBubbleTipsMgr.ExplainOnClick(BtnTip_Hurt, "Mail_War_Report_Minor_Injuries");
        UIBubbleTipsMgr.ExplainOnClick(BtnTip_Die, "Mail_War_Report_Killed_Action");
    }
}

/// <summary>Losses of one kind of soldier.</summary>
public sealed class LossInfo_Soldier : Component
{
    public Image Icon;
    public Text Text_SoldierName, Text_Total;
    public Soldier_Slider SoldierSlider;
    public SceneObject BtnTip;

    public void SetData(MCBLDSoldierStat loss, UIMailReport_Loss panel)
    {
        // Only the lowest levels of each kind have a row in the table of evolutions.
        var drilled = CH<CR8Evolution>.I(loss.cfgID);
        var soldier = CH<CSoldier>.I(loss.cfgID);
        UIHelper.SetImage(Icon, UIHelper.GetHeroAbilityByKey(drilled?.SoldierType ?? soldier?.Category ?? 0), "Attribute");
        Text_SoldierName.Value = LocalizationMgr.Get(drilled?.FormationSoldierName ?? soldier?.Name ?? "");

        var toll = Casualties.Of(loss);
        Text_Total.Value = UIStringUtils.ExchangeValue(toll.Total);
        SoldierSlider.SetSlider(toll.Left, toll.Hurt, toll.Dead);
        BtnTip.OnClick(() => panel.ShowTipsMenu(BtnTip, toll.Left, toll.Hurt, toll.Dead));
    }
}

/// <summary>Tooltip with the three numbers behind a soldier bar.</summary>
public sealed class LossInfo_SoldierTip : Component
{
    public Text Live, Hurt, Dead;

    public void Show(SceneObject target, long live, long hurt, long dead)
    {
        Transform.Position = target.Transform.Position;
        Live.Value = UIStringUtils.ExchangeValue(live);
        Hurt.Value = UIStringUtils.ExchangeValue(hurt);
        Dead.Value = UIStringUtils.ExchangeValue(dead);
        SceneObject.Active = true;
    }

    public void Hide() => SceneObject.Active = false;
}

/// <summary>Bar that is divided into remaining, wounded and killed soldiers.</summary>
public sealed class Soldier_Slider : Component
{
    public Slider Slider_Live, Slider_Hurt, Slider_Die;

    /// <summary>Sets the three parts of the bar. It is empty if there are no soldiers.</summary>
    public void SetSlider(long live, long hurt, long die)
    {
        float total = live + hurt + die;
        Slider_Live.Value = total > 0 ? live / total : 0;
        Slider_Hurt.Value = total > 0 ? (live + hurt) / total : 0;
        Slider_Die.Value = total > 0 ? 1 : 0;
    }
}
