namespace UI;

/// <summary>Lets the leader choose a member for a position.</summary>
[OverTab(ALLIANCE)]
[CloseOn(TEventType.AllianceExiting)]
[Popup("Alliance/UIAlliancePositionSelect")]
public sealed class UIOfficiaSelectPop : HistoricPopup
{
    [PopupField("Root/List")] SkelnLoopListView list;
    [PopupField("Root/Empty")] SceneObject emptyHint;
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
        emptyHint.Active = LAllianceMgr.I.GetUnionMembersWithClass(rank, includeSelf: false) is [];
    }

    static string NameOf(UnionOfficialInfo position) => position.data.Name;

    static string NameOf(UnionMemberInfo member) => UIHelper.PlainName(member.PlayerHead.name);

    void Choose(UnionMemberInfo chosen)
    {
        if (LAllianceMgr.I.getUnionOfficialInfo(LAllianceMgr.I.mOfficialRank) is not { } position) return;

        if (position.identity?.PlayerId == chosen.PlayerId)
        {
            // The selected member already holds the position.
            Close();
            return;
        }

        string? question = GetReplaceQuestion(chosen, position);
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

    /// <summary>Question to ask if the holder would lose this position, or the selected member their current one; otherwise null.</summary>
    static string? GetReplaceQuestion(UnionMemberInfo chosen, UnionOfficialInfo position)
    {
        if (position.identity is { } holder)
            return LocalizationMgr.Format("Union_Position_Placeholder_Tips", NameOf(position), NameOf(holder), NameOf(chosen));

        if (LAllianceMgr.I.getUnionOfficialInfoById(chosen.PlayerId) is { } currentPosition)
            return LocalizationMgr.Format("Union_Position_Replacement_Location_Tips", NameOf(chosen), NameOf(currentPosition),
                NameOf(position));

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
