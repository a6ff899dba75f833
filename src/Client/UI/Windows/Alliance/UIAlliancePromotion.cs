namespace UI;

public sealed class UIAlliancePromotionData : PopupData
{
    /// <summary>The rank to which members rise by this rule.</summary>
    public int allianceClass;
}

/// <summary>The rules by which members rise to a rank, and by which those below it are removed for staying away.</summary>
[OverTab(ALLIANCE)]
[ClosesAt(TEventType.AllianceExiting)]
[Popup("Alliance/UIAlliancePromote")]
public sealed class UIAlliancePromotion : HistoricPopup
{
    const string Promote = "Root/BG/Promote/";
    const string Kick = "Root/BG/KickPlayer/";

    [PopupField(Promote + "Switch/On")] SceneObject promoteOn;
    [PopupField(Promote + "Switch/Off")] SceneObject promoteOff;
    [PopupField(Promote + "Input")] SkelninputField powerField;
    [PopupText(Promote + "Desc", "Union_Auto_Promote_Desc")] Text desc;
    [PopupField("Root/BG/KickPlayer")] SceneObject kickRules;
    [PopupField(Kick + "Switch/On")] SceneObject kickOn;
    [PopupField(Kick + "Switch/Off")] SceneObject kickOff;
    [PopupField(Kick + "Time/Click/Text")] Text hoursText;
    [PopupField("Root/BG/Btn/Button")] SceneObject confirmButton;

    /// <summary>The opening in which the rules were sent last.</summary>
    Context? sentIn;

    bool isPromoting, isKicking;
    long power;
    int hours;

    public override bool PopBackEnabled => true;

    int Rank => ((UIAlliancePromotionData)Data!).allianceClass;

    PromotionCondition Rule => LAllianceMgr.I.GetPromotion(Rank) ?? new();

    /// <summary>The rule by which members of the rank below are removed.</summary>
    UnionKickSetting? KickRule => LAllianceMgr.I.AutoKickOutInfo.GetValueOrDefault(Rank - 1);

    protected override void OnLoad()
    {
        sceneObject.Child(Promote + "Switch").OnClick(() => ShowSwitches(!isPromoting, isKicking));
        sceneObject.Child(Kick + "Switch").OnClick(() => ShowSwitches(isPromoting, !isKicking));
        sceneObject.Child(Kick + "Time/Add").OnEachClick(() => Step(1));
        sceneObject.Child(Kick + "Time/Sub").OnEachClick(() => Step(-1));
        confirmButton.OnClick(Confirm, unless: () =>
            kickRules.Active ? null : LAllianceMgr.I.ReasonAgainst(AlliancePermissionEnum.Promotion));
        powerField.Ended = TakePower;
    }

    protected override void OnShown()
    {
        ShowKickRules();
        ShowSwitches(Rule.isOpen, KickRule?.enable == true);
        ShowPower(Rule.power);
        ShowHours(KickRule?.hours ?? MetaConfig.Auto_Kickout_Time_Setting[^1]);
    }

    /// <summary>
    /// Shows the rule about removals to who may set it. What the player is just setting stays: members come and go all the time.
    /// </summary>
    [PopupEvent(TEventType.AllianceInfoChange)]
    void ShowKickRules() =>
        kickRules.Active = KickRule != null && LAllianceMgr.I.HavePermission(AlliancePermissionEnum.AutoKickOut);

    /// <summary>Closes the window at the first answer. If it was opened anew meanwhile, it stays and shows what has been saved.</summary>
    [PopupEvent(TEventType.UnionPromotionOpenAck)]
    [PopupEvent(TEventType.UnionPromotionPowerAck)]
    [PopupEvent(TEventType.UnionMemberKickOutSettingAck)]
    void OnSaved(bool isDone)
    {
        if (!isDone) return;

        FloatTips.FloatKey("UNION_alliance_info_modify_succeed");
        if (Context == sentIn)
            Close();
        else
            OnShown();
    }

    void ShowSwitches(bool promotes, bool kicks)
    {
        isPromoting = promotes;
        promoteOn.Active = promotes;
        promoteOff.Active = !promotes;

        isKicking = kicks;
        kickOn.Active = kicks;
        kickOff.Active = !kicks;
    }

    /// <summary>Takes over what was typed if it is a number. A large one that the field has shortened itself isn't.</summary>
    void TakePower(string text)
    {
        bool isNumber = long.TryParse(text, out long typed) && typed >= 0;
        ShowPower(isNumber ? typed : power);
    }

    void ShowPower(long value)
    {
        power = value;
        powerField.Value = ResourceUtils.GetResourceShowStr(value, 2);
    }

    void ShowHours(int value)
    {
        hours = value;
        hoursText.Value = LocalizationMgr.Format("Alliance_Rules_hours_value", value);
    }

    void Step(int by)
    {
        var choice = MetaConfig.Auto_Kickout_Time_Setting;
        int now = Array.FindLastIndex(choice, each => each <= hours);
        ShowHours(choice[Math.Clamp(now + by, 0, choice.Length - 1)]);
    }

    void Confirm()
    {
        bool isKickChanged = kickRules.Active && KickRule is { } old && (old.enable != isKicking || old.hours != hours);
        bool isSwitched = Rule.isOpen != isPromoting;
        bool isPowerChanged = Rule.power != power;
        if (isKickChanged) SendKickRule();

        // Members rise as soon as the rule is on, so it never is with a power that isn't meant.
        if (isSwitched && !isPromoting) LAllianceMgr.I.ReqUnionPromotionOpen(isOpen: false, Rank);
        if (isPowerChanged) LAllianceMgr.I.ReqUnionPromotionPower(Rank, power);
        if (isSwitched && isPromoting) LAllianceMgr.I.ReqUnionPromotionOpen(isOpen: true, Rank);
        sentIn = Context;
        if (!isKickChanged && !isSwitched && !isPowerChanged) Close();
    }

    void SendKickRule()
    {
        int rankBelow = Rank - 1;
        LAllianceMgr.I.ReqUnionMemberKickOutSetting(new(LAllianceMgr.I.AutoKickOutInfo)
        {
            [rankBelow] = new UnionKickSetting { rank = rankBelow, enable = isKicking, hours = hours },
        });
    }
}
