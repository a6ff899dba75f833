namespace UI;

/// <summary>
/// The box next to the selected line-up, with everything the player needs to know before a march: heroes and soldiers, travel time, price,
/// and the chances in a fight.
/// </summary>
public sealed partial class MarchBox(SceneObject root) : UIWidgetBase(root)
{
    /// <summary>If the line-up has a smaller fraction of its full power, the button to march is red.</summary>
    const float MinHealthyShare = .5f;

    /// <summary>Interval for updating the path to the target, in seconds.</summary>
    const float PathInterval = .2f;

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

    /// <summary>Seconds since the path was last updated.</summary>
    float secondsSincePath;

    /// <summary>The march shown in the box; null while it is closed.</summary>
    public MarchPlan? Plan { get; private set; }

    /// <summary>How long a rally waits before it departs, in milliseconds.</summary>
    public int RallyTime => times.Chosen;

    /// <summary>Called for each new order, before a line-up is selected.</summary>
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

    /// <summary>Updates power and price, since wounded soldiers recover and stamina regenerates.</summary>
    public void OnSecond()
    {
        if (Plan != null) ShowPowerAndPrice(Plan);
    }

    public override void OnUpdate(float deltaTime)
    {
        if (Plan is not { } plan) return;

        // Both the line-up and its target can be moving.
        secondsSincePath += deltaTime;
        if (secondsSincePath > PathInterval) ShowPath(plan);

        // The arrow of the box points at the line-up, whose position isn't known until the layout is complete.
        var box = rootObj.RectTransform;
        var slotPlace = plan.Slot.rootObj.RectTransform;
        box.Position = box.Position with { Y = slotPlace.ToWorld(new(slotPlace.Rect.Center, 0)).Y };
    }

    /// <param name="march">Called when the player clicks the button to march.</param>
    public void OnMarch(Action march)
    {
        btnYellow.OnClick(march);
        btnRed.OnClick(march);
    }

    protected override void OnInit()
    {
        btnGreen.OnClick(ChangeSoldiers);
        cureBtn.OnClick(() => UIHero_Cure.Open(Plan?.LineUp));
        rootObj.Child("Animation/Grid/Power/powerTxt/Img/TipBtn").OnClick(ExplainPower, unless: NoPowerReason);
        InitHeroes();
        InitBonuses();
    }

    void Show(MarchPlan plan)
    {
        ShowPath(plan);
        ShowHeroes(plan.LineUp);
        ShowSoldiers(plan.LineUp);
        ShowAdvantage(plan);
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

    /// <summary>Returns why the power can't be explained, which is the case for a line-up without heroes. Otherwise null.</summary>
    Reason? NoPowerReason() => Plan?.LineUp is { heroes: not [] } ? null : "Troops_Setting_Tips9";

    void ExplainPower()
    {
        var (slot, lineup) = (Plan!.Slot, Plan.LineUp);
        int index = LineUpGameData.I.lockedList.IndexOf(slot.LineUpId) + 1;
        UIHeroPowerInfo.OpenForLineUp(index, lineup, wounded: lineup.combatPowerMax - lineup.combatPower);
    }

    /// <summary>Shows a preview of the path to the target, and the travel time.</summary>
    void ShowPath(MarchPlan plan)
    {
        secondsSincePath = 0;
        timeCostText.Value = UIStringUtils.SecondsToFormatTime(plan.Seconds);
        var path = MarchUtils.FindPathAroundCities(plan.StartPlace, plan.TargetPosition);
        MarchLineManager.I.CreateLine(MarchLineManager.PreviewLineID, path, "mine");
    }

    void ShowPower(MarchPlan plan)
    {
        double health = FormulaCalculate.HealthyShare(plan.LineUp);
        double shown = plan.Slot.IsManned ? health : 0;
        powerText.Value = UIStringUtils.ExchangeCostValue(plan.LineUp.combatPower);
        powerSlider.Value = (float)shown;
        powerSliderText.Value = shown < 1 ? $"{shown:P1}" : "100%";
        cureBtn.Active = health < 1;
    }

    void ShowButtons(MarchPlan plan)
    {
        // The player can transfer the soldiers to another line-up while the box is open.
        bool isReady = plan.Slot.IsManned;
        bool isWeak = FormulaCalculate.HealthyShare(plan.LineUp) < MinHealthyShare;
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

        long own = (long)(plan.LineUp.combatPower * PowerFactorAgainst(plan.Target, plan.LineUp));
        chanceText.Value = MarchUtils.GetPowerCompareText(own, strength, out var color);
        chanceText.Color = color;
    }

    void ShowPrice(MarchPlan plan)
    {
        costEntity.Parent!.Active = !plan.IsGather && plan.Cost > 0;
        costEntity.Active = !plan.CostsHorns;
        costRally.Active = plan.CostsHorns;
        if (plan.CostsHorns)
        {
            string available = UIHelper.Colored($"{plan.Available}", plan.CanPay ? "gain" : "loss");
            costText.Value = $"{available}/{plan.Cost}";
            costText.Color = Color.White;
        }
        else
        {
            costText.Value = $"{plan.Cost}";
            costText.Color = plan.CanPay ? Color.White : Color.Parse("#FF8C8C");
        }
    }

    /// <summary>Warns the player if the line-up would arrive after the rally has departed.</summary>
    static void WarnOfLateArrival(MarchPlan plan)
    {
        if (plan.JoinedRally is not { rallyState: RallyStateReady } rally) return;

        long arrival = GameTime.Time + plan.Seconds * 1000L;
        if (arrival > rally.EndTime + TableSet.RallyGracePeriod) FloatTips.FloatKey("Rally_Time_Not_Enough");
    }
}
