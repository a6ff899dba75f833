namespace UI;

public sealed class UIAlliancePromotionData : PopupData
{
    /// <summary>The rank that members are promoted to by this rule.</summary>
    public int allianceClass;
}

/// <summary>Rules for automatic promotion to a rank, and for removing inactive members of the rank below.</summary>
[OverTab(ALLIANCE)]
[CloseOn(TEventType.AllianceExiting)]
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

    /// <summary>The window's context when the rules were last sent. Each opening has its own.</summary>
    Context? submitContext;

    /// <summary>The player's current choices.</summary>
    Rules chosen = new(Promotes: false, Power: 0, Kicks: false, Hours: 0);

    public override bool PopBackEnabled => true;

    int Rank => ((UIAlliancePromotionData)Data!).allianceClass;

    /// <summary>Rule for removing inactive members of the rank below.</summary>
    UnionKickSetting? KickRule => LAllianceMgr.I.AutoKickOutInfo.GetValueOrDefault(Rank - 1);

    /// <summary>The rules currently in force.</summary>
    Rules Saved
    {
        get
        {
            var rise = LAllianceMgr.I.GetPromotion(Rank) ?? new();
            int maxHours = MetaConfig.Auto_Kickout_Time_Setting[^1];
            return new(rise.isOpen, rise.power, KickRule?.enable == true, KickRule?.hours ?? maxHours);
        }
    }

    protected override void OnLoad()
    {
        sceneObject.Child(Promote + "Switch").OnClick(() => Choose(chosen with { Promotes = !chosen.Promotes }));
        sceneObject.Child(Kick + "Switch").OnClick(() => Choose(chosen with { Kicks = !chosen.Kicks }));
        sceneObject.Child(Kick + "Time/Add").OnEachClick(() => Step(1));
        sceneObject.Child(Kick + "Time/Sub").OnEachClick(() => Step(-1));
        confirmButton.OnClick(Confirm, unless: () =>
            kickRules.Active ? null : LAllianceMgr.I.ReasonAgainst(AlliancePermissionEnum.Promotion));
        powerField.Ended = SetPower;
    }

    protected override void OnShown()
    {
        ShowKickRules();
        Choose(Saved);
    }

    /// <summary>
    /// Shows the removal rule to players who may change it. Keeps the player's unsaved choices, since the alliance changes all the time.
    /// </summary>
    [PopupEvent(TEventType.AllianceInfoChange)]
    void ShowKickRules() =>
        kickRules.Active = KickRule != null && LAllianceMgr.I.HavePermission(AlliancePermissionEnum.AutoKickOut);

    /// <summary>
    /// Closes the window at the first answer that isn't a refusal. If it has been reopened since, it stays open and shows the saved rules.
    /// </summary>
    [PopupEvent(TEventType.UnionPromotionOpenAck)]
    [PopupEvent(TEventType.UnionPromotionPowerAck)]
    [PopupEvent(TEventType.UnionMemberKickOutSettingAck)]
    void OnSaved(bool isDone)
    {
        if (!isDone) return;

        FloatTips.FloatKey("UNION_alliance_info_modify_succeed");
        if (Context == submitContext)
            Close();
        else
            OnShown();
    }

    void Choose(Rules rules)
    {
        chosen = rules;
        promoteOn.Active = rules.Promotes;
        promoteOff.Active = !rules.Promotes;
        powerField.Value = Shorten(rules.Power);

        kickOn.Active = rules.Kicks;
        kickOff.Active = !rules.Kicks;
        hoursText.Value = LocalizationMgr.Format("Alliance_Rules_hours_value", rules.Hours);
    }

    /// <summary>
    /// Takes over a typed number. If the text wasn't changed, keeps the exact value, since the field only shows an abbreviation.
    /// </summary>
    void SetPower(string text)
    {
        long? typed = text == Shorten(chosen.Power) ? null : ShortAmount.Read(text);
        Choose(chosen with { Power = typed ?? chosen.Power });
    }

    static string Shorten(long power) => ResourceUtils.GetResourceShowStr(power, 2);

    void Step(int by)
    {
        var choice = MetaConfig.Auto_Kickout_Time_Setting;
        int now = Array.FindLastIndex(choice, each => each <= chosen.Hours);
        Choose(chosen with { Hours = choice[Math.Clamp(now + by, 0, choice.Length - 1)] });
    }

    void Confirm()
    {
        var saved = Saved;
        bool isKickChanged =
            kickRules.Active && KickRule != null && (chosen.Kicks, chosen.Hours) != (saved.Kicks, saved.Hours);
        bool isSwitched = chosen.Promotes != saved.Promotes;
        bool isPowerChanged = chosen.Power != saved.Power;
        if (isKickChanged) SendKickRule();

        // Members are promoted as soon as the rule is on, so it is switched off before the power changes, and on afterwards.
        if (isSwitched && !chosen.Promotes) LAllianceMgr.I.ReqUnionPromotionOpen(isOpen: false, Rank);
        if (isPowerChanged) LAllianceMgr.I.ReqUnionPromotionPower(Rank, chosen.Power);
        if (isSwitched && chosen.Promotes) LAllianceMgr.I.ReqUnionPromotionOpen(isOpen: true, Rank);
        submitContext = Context;
        if (!isKickChanged && !isSwitched && !isPowerChanged) Close();
    }

    void SendKickRule()
    {
        int rankBelow = Rank - 1;
        LAllianceMgr.I.ReqUnionMemberKickOutSetting(new(LAllianceMgr.I.AutoKickOutInfo)
        {
            [rankBelow] = new UnionKickSetting { rank = rankBelow, enable = chosen.Kicks, hours = chosen.Hours },
        });
    }

    /// <param name="Promotes">Whether members with the given power are promoted automatically.</param>
    /// <param name="Kicks">Whether members who have been away for the given number of hours are removed.</param>
    sealed record Rules(bool Promotes, long Power, bool Kicks, int Hours);
}
