namespace UI;

/// <summary>
/// The box beside the chosen line-up, with all that decides about a march: who goes, how long it takes, what it costs, and how the fight
/// looks.
/// </summary>
public sealed partial class MarchBox(SceneObject root) : UIWidgetBase(root)
{
    /// <summary>With a smaller share of fit soldiers a line-up marches by a red button.</summary>
    const float WeakShare = .5f;

    /// <summary>The way to the target is drawn anew that often.</summary>
    const float SecondsBetweenWays = .2f;

    const string Down = "Animation/Down/Btn/";
    const string Price = Down + "CostGrid/Cost/";

    [PopupField("Animation/Bg/Slider")] Slider powerSlider;
    [PopupField("Animation/Bg/Slider/PowerText")] Text powerSliderText;
    [PopupField("Animation/PowerBg/txt")] Text powerText;
    [PopupField("Animation/PowerBg/CureBtn")] SceneObject cureBtn;
    [PopupField("Animation/Times")] RallyTimes times;
    [PopupField(Down + "CostGrid")] SceneObject cost;
    [PopupField(Down + "CostGrid/CostLab/txt")] Text chanceText;
    [PopupField(Price + "Img")] SceneObject costEntity;
    [PopupField(Price + "Img2")] SceneObject costRally;
    [PopupField(Price + "Text")] Text costText;
    [PopupField(Down + "Button/BG/TimeText")] Text timeCostText;
    [PopupField(Down + "Unmanned")] SceneObject unmannedNote;
    [PopupField(Down + "Button/btn_ye")] SceneObject btnYellow;
    [PopupField(Down + "Button/btn_red")] SceneObject btnRed;
    [PopupField(Down + "Button/btn_gr")] SceneObject btnGreen;

    /// <summary>Seconds since the way to the target was last shown.</summary>
    float sinceWay;

    /// <summary>What the box shows; null while it is closed.</summary>
    public MarchPlan? Plan { get; private set; }

    /// <summary>How long a rally is to wait, in milliseconds.</summary>
    public int RallyTime => times.Chosen;

    /// <summary>Called before a line-up is chosen for another order.</summary>
    public void Prepare(MarchArgs order)
    {
        Plan = null;
        times.Open(order);
        CloseBonuses();
    }

    public void Open(MarchPlan plan)
    {
        Plan = plan;
        rootObj.Active = true;
        ClearLoad();
        Show(plan);
        WarnOfLateArrival(plan);
    }

    public void Close()
    {
        Plan = null;
        rootObj.Active = false;
        MarchLineManager.I.RemoveLine(MarchLineManager.PreviewLineID);
    }

    /// <summary>Called when the line-up has changed.</summary>
    public void RefreshOperationPanel()
    {
        if (Plan != null) Show(Plan);
    }

    /// <summary>Keeps power and price up to date while the player chooses: the wounded recover, and stamina comes back.</summary>
    public void OnSecond()
    {
        if (Plan != null) ShowPowerAndPrice(Plan);
    }

    public override void OnUpdate(float deltaTime)
    {
        if (Plan is not { } plan) return;

        // The line-up and its target may both be on their way.
        sinceWay += deltaTime;
        if (sinceWay > SecondsBetweenWays) ShowWay(plan);

        // The tip of the box points at the slot, whose place is only known once all slots are laid out.
        var box = rootObj.RectTransform;
        var slotPlace = plan.Slot.rootObj.RectTransform;
        box.Position = box.Position with { Y = slotPlace.ToWorld(new(slotPlace.Rect.Center, 0)).Y };
    }

    /// <param name="march">What the button under all this does.</param>
    public void OnMarch(Action march)
    {
        btnYellow.OnClick(march);
        btnRed.OnClick(march);
    }

    protected override void OnInit()
    {
        btnGreen.OnClick(ChangeSoldiers);
        cureBtn.OnClick(() => UIHero_Cure.Open(Plan?.LineUp));
        rootObj.Child("Animation/Grid/Power/powerTxt/Img/TipBtn").OnClick(ExplainPower, unless: ReasonWithoutPower);
        InitPeople();
        InitBonuses();
    }

    void Show(MarchPlan plan)
    {
        ShowWay(plan);
        RefreshOperationIcon(plan.LineUp);
        ShowSoldiers(plan.LineUp);
        ShowRestraint(plan);
        ShowPowerAndPrice(plan);
        ShowLoad(plan);
    }

    void ShowPowerAndPrice(MarchPlan plan)
    {
        ShowPower(plan);
        ShowButtons(plan);
        ShowChance(plan);
        ShowPrice(plan);
    }

    /// <summary>Why the power can't be explained: a line-up without heroes has none.</summary>
    Reason? ReasonWithoutPower() => Plan?.LineUp is { heroes: not [] } ? null : "Troops_Setting_Tips9";

    void ExplainPower()
    {
        var (slot, lineup) = (Plan!.Slot, Plan.LineUp);
        int index = LineUpGameData.I.lockedList.IndexOf(slot.LineUpId) + 1;
        UIHeroPowerInfo.Explain(index, lineup, wounded: lineup.combatPowerMax - lineup.combatPower);
    }

    /// <summary>Draws the line to the target before anybody walks it, and tells how long it will take.</summary>
    void ShowWay(MarchPlan plan)
    {
        sinceWay = 0;
        timeCostText.Value = UIStringUtils.SecondsToFormatTime(plan.Seconds);
        var way = MarchUtils.FindWayRoundCities(plan.StartPlace, plan.TargetPlace);
        MarchLineManager.I.CreateLine(MarchLineManager.PreviewLineID, way, "mine");
    }

    void ShowPower(MarchPlan plan)
    {
        double health = FormulaCalculate.FitShare(plan.LineUp);
        double shown = plan.Slot.IsManned ? health : 0;
        powerText.Value = UIStringUtils.ExchangeCostValue(plan.LineUp.combatPower);
        powerSlider.Value = (float)shown;
        powerSliderText.Value = shown < 1 ? $"{shown:P1}" : "100%";
        cureBtn.Active = health < 1;
    }

    void ShowButtons(MarchPlan plan)
    {
        // From this very box the player may have given its soldiers to another line-up.
        bool isReady = plan.Slot.IsManned;
        bool isWeak = FormulaCalculate.FitShare(plan.LineUp) < WeakShare;
        btnYellow.Active = isReady && !isWeak;
        btnRed.Active = isReady && isWeak;
        btnGreen.Active = !isReady;
        unmannedNote.Active = !isReady;
        timeCostText.SceneObject.Parent!.Active = isReady;
    }

    void ShowChance(MarchPlan plan)
    {
        long strength = plan.Target switch
        {
            { NpcTroop: { } monsters } => monsters.combatPower,
            { PlayerTroop: { } troop } => troop.combatPower,
            _ => 0,
        };
        chanceText.SceneObject.Active = plan.IsAttack && strength > 0 && plan.Slot.IsManned;
        if (strength == 0) return;

        long own = (long)(plan.LineUp.combatPower * EdgeOver(plan.Target, plan.LineUp));
        chanceText.Value = MarchUtils.GetPowerCompareText(own, strength, out var color);
        chanceText.Color = color;
    }

    void ShowPrice(MarchPlan plan)
    {
        costEntity.Parent!.Active = !plan.IsGather && plan.Cost > 0;
        costEntity.Active = !plan.TakesHorns;
        costRally.Active = plan.TakesHorns;
        if (plan.TakesHorns)
        {
            string held = UIHelper.Colored($"{plan.Available}", plan.CanPay ? "gain" : "loss");
            costText.Value = $"{held}/{plan.Cost}";
            costText.Color = Color.White;
        }
        else
        {
            costText.Value = $"{plan.Cost}";
            costText.Color = plan.CanPay ? Color.White : Color.Parse("#FF8C8C");
        }
    }

    /// <summary>Warns the player if the line-up would come too late for the rally, which leaves without it.</summary>
    static void WarnOfLateArrival(MarchPlan plan)
    {
        if (plan.JoinedRally is not { rallyState: RallyStateReady } rally) return;

        long arrival = GameTime.Time + plan.Seconds * 1000L;
        if (arrival > rally.EndTime + TableSet.RallyPatience) FloatTips.FloatKey("Rally_Time_Not_Enough");
    }
}
