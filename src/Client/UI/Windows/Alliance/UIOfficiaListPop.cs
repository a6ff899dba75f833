namespace UI;

public sealed class UIOfficiaListData : PopupData
{
    /// <summary>None for the own alliance.</summary>
    public AllianceInfo? allianceInfo;
}

/// <summary>The positions of an alliance, their holders and what they bring. A leader chooses one to give away.</summary>
[OverTab(ALLIANCE)]
[ClosesAt(TEventType.AllianceExiting)]
[Popup("Alliance/UIAlliancePosition")]
public sealed class UIOfficiaListPop : HistoricPopup
{
    [PopupField("Root/List/Content")] SceneObject rows;
    [PopupField("Root/BtnOk")] SceneObject okButton;

    public override bool PopBackEnabled => true;

    AllianceInfo? Other => (Data as UIOfficiaListData)?.allianceInfo;

    bool IsMaster => Other == null && LAllianceMgr.I.IsUnionLeader();

    protected override void OnLoad() => okButton.OnClick(() =>
    {
        bool isMaster = IsMaster;
        Close();
        if (isMaster) PopupManager.I.ShowPanel<UIOfficiaSelectPop>();
    });

    protected override void OnShown()
    {
        var shown = Other ?? LAllianceMain.I.Own;
        var positions = CH<CUnionPosition>.RawList();
        UIHelper.SetButtonText(okButton, LocalizationMgr.Get(IsMaster ? "MENU_confirm_cap" : "MENU_ok_cap"));
        UIHelper.FillList(rows, positions, (row, position) =>
        {
            row.Get<UIOfficialItem>("").Show(position, shown.Officials.GetValueOrDefault(position.Id)?.identity);

            var toggle = row.Get<Toggle>("Toggle");
            toggle.SceneObject.Active = IsMaster;
            toggle.Changed = isOn =>
            {
                if (isOn) LAllianceMgr.I.mOfficialRank = position.Id;
            };
        });

        // Only now: the first row is copied for the others, and a copy of its tick would take it away.
        int chosen = positions.ToList().FindIndex(position => position.Id == LAllianceMgr.I.mOfficialRank);
        if (chosen >= 0) rows.Children[chosen].Get<Toggle>("Toggle").On = true;
    }
}

/// <summary>The leader chooses who gets a position.</summary>
[OverTab(ALLIANCE)]
[ClosesAt(TEventType.AllianceExiting)]
[Popup("Alliance/UIAlliancePositionSelect")]
public sealed class UIOfficiaSelectPop : HistoricPopup
{
    [PopupField("Root/List")] SkelnLoopListView list;
    [PopupField("Root/Empty")] SceneObject emptyTip;
    [PopupField("Root/BtnOk")] ButtonScale okButton;

    UIAllianceMainMenu? members;

    public override bool PopBackEnabled => true;

    protected override void OnLoad() => okButton.SceneObject.OnClick(
        () => Choose(members!.Selected!), unless: () => members?.Selected == null ? "Union_Position_choose" : null);

    protected override void OnShown()
    {
        int rank = MetaConfig.Official_Class_Max;
        members = new(list, onlyClass: rank);
        members.Show(null);
        emptyTip.Active = LAllianceMgr.I.GetUnionMembersWithClass(rank, includeSelf: false) is [];
    }

    static string NameOf(UnionOfficialInfo position) => position.data.Name;

    static string NameOf(UnionMemberInfo member) => UIHelper.PlainName(member.PlayerHead.name);

    void Choose(UnionMemberInfo chosen)
    {
        if (LAllianceMgr.I.getUnionOfficialInfo(LAllianceMgr.I.mOfficialRank) is not { } position) return;

        if (position.identity?.PlayerId == chosen.PlayerId)
        {
            // He has it already.
            Close();
            return;
        }

        string? question = QuestionBefore(chosen, position);
        if (question == null)
        {
            Appoint(chosen, position);
        }
        else
        {
            UIMsgBox.Push(EMsgBoxType.one, LocalizationMgr.Get("Union_Position_Official_Position"), question,
                new(LocalizationMgr.Get("MENU_confirm_cap"), () => Appoint(chosen, position)));
        }
    }

    /// <summary>Somebody may lose this position, or the chosen one his former one. Null when nobody loses any.</summary>
    static string? QuestionBefore(UnionMemberInfo chosen, UnionOfficialInfo position)
    {
        if (position.identity is { } holder)
            return LocalizationMgr.Format("Union_Position_Placeholder_Tips", NameOf(position), NameOf(holder), NameOf(chosen));

        if (LAllianceMgr.I.getUnionOfficialInfoById(chosen.PlayerId) is { } held)
            return LocalizationMgr.Format("Union_Position_Replacement_Location_Tips", NameOf(chosen), NameOf(held), NameOf(position));

        return null;
    }

    void Appoint(UnionMemberInfo chosen, UnionOfficialInfo position)
    {
        Close();
        MessageMgr.Send(new UnionSetOfficialReq { targetID = chosen.PlayerId, official = position.data.Id }, answer =>
        {
            if (answer is UnionSetOfficialAck { errCode: ErrCodeSuccess })
                FloatTips.FloatMsg(LocalizationMgr.Format("Union_Position_Appointed_Success_Tips", NameOf(chosen), NameOf(position)));
        });
    }
}
