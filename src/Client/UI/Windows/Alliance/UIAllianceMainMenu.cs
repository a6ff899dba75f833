namespace UI;

/// <summary>
/// An alliance's members by rank, highest first. Clicked members are passed to the callback. If the list is limited to one rank, the player
/// selects a member instead.
/// </summary>
public sealed class UIAllianceMainMenu(SkelnLoopListView list, Action<UnionMemberInfo, SceneObject>? tapped = null, int onlyClass = 0)
{
    static readonly int[] classIcons = [16000045, 16000046, 16000047, 16000048, 16000049];

    /// <summary>Members who have already been reminded, since one reminder is enough.</summary>
    readonly HashSet<long> reminded = [];

    readonly TreeViewItemCountMgr groups = new();
    readonly List<(int Class, List<UnionMemberInfo> Members)> ranks = [];
    AllianceInfo? otherAllianceInfo;

    /// <summary>Null until the player selects a member.</summary>
    public UnionMemberInfo? Selected { get; private set; }

    bool IsSelecting => onlyClass > 0;

    bool IsSelfAlliance => otherAllianceInfo == null || otherAllianceInfo.Id == LPlayer.I.UnionID;

    /// <summary>Whether the list shows the player's own alliance and isn't used to select a member.</summary>
    bool IsOwnList => IsSelfAlliance && !IsSelecting;

    /// <param name="alliance">Null for the player's own.</param>
    public void Show(AllianceInfo? alliance)
    {
        otherAllianceInfo = alliance;
        Refresh(resetPos: true);
        if (IsOwnList && LAllianceMain.I.LastScollIndex > 0)
            list.MovePanelToItemIndex(LAllianceMain.I.LastScollIndex);
    }

    public void Refresh(bool resetPos = false)
    {
        ranks.Clear();
        groups.Clear();
        for (int rank = CUnionClass.Highest; rank > 0; rank--)
        {
            if (IsSelecting && rank != onlyClass) continue;

            var members = LAllianceMgr.I.GetUnionMembersWithClass(rank, otherAllianceInfo, includeSelf: !IsSelecting);
            bool isOpen = IsSelecting || !IsSelfAlliance || LAllianceMain.I.GetExpandState(ranks.Count);
            ranks.Add((rank, [.. members.OrderByDescending(member => member.IsOnline).ThenByDescending(member => member.Power)]));
            groups.AddTreeItem(members.Count, isOpen);
        }

        list.SetItems(groups.GetTotalItemAndChildCount(), FillRow, resetPos);
    }

    /// <summary>Saves the scroll position for the next time the list is opened.</summary>
    public void SavePosition()
    {
        if (!IsOwnList) return;

        // The list also keeps some rows above the visible area.
        var first = list.ItemList.FirstOrDefault(row => -row.BottomY > list.ContainerTrans.AnchoredPosition.Y);
        LAllianceMain.I.LastScollIndex = first == null ? -1 : first.ItemIndex;
    }

    SkelnLoopListViewItem? FillRow(SkelnLoopListView view, int index)
    {
        if (groups.QueryTreeItemByTotalIndex(index) is not { } group) return null;

        if (!group.IsChild(index))
        {
            var title = view.NewListViewItem("Template")!;
            ShowRank(title.SceneObject, group);
            return title;
        }

        var row = view.NewListViewItem("Member")!;
        ShowMember(row.SceneObject, ranks[group.mTreeItemIndex].Members[group.GetChildIndex(index)]);
        return row;
    }

    void ShowRank(SceneObject row, TreeViewItemCountData group)
    {
        var (rank, members) = ranks[group.mTreeItemIndex];
        UIHelper.SetImage(row.Get<Image>("ClassIcon"), classIcons[rank - 1], "Alliance");
        row.Get<Text>("Power").Value = LocalizationMgr.Format("UNION_class_n", rank);
        int online = members.Count(member => member.IsOnline);
        row.Get<Text>("CountIcon/Text").Value = $"{UIHelper.Colored($"{online}", "gain")}/{members.Count}";
        row.Child("Expand/Expand").Active = members is not [];
        row.Get<UIFlippable>("Expand/Expand").vertical = group.mIsExpand;
        row.Child("Expand/BG1").Active = group.mIsExpand;
        row.Child("Expand").OnClick(() => Fold(group.mTreeItemIndex));

        var rules = row.Child("Power/SetBtn");
        rules.Active = IsOwnList && rank < LAllianceMgr.MaxAssignableRank;
        rules.OnClick(() => PopupManager.I.ShowPanel<UIAlliancePromotion>(new UIAlliancePromotionData { allianceClass = rank + 1 }));
    }

    /// <summary>Collapses or expands a rank, unless it is empty, so that members who join it later are visible.</summary>
    void Fold(int group)
    {
        if (ranks[group].Members is []) return;

        groups.ToggleItemExpand(group);
        if (IsOwnList)
            LAllianceMain.I.SetExpandState(group, groups.IsTreeItemExpand(group));
        list.SetListItemCount(groups.GetTotalItemAndChildCount(), resetPos: false);
        list.RefreshAllShownItem();
    }

    void ShowMember(SceneObject row, UnionMemberInfo member)
    {
        row.Get<UIMemberItem>().init(member, otherAllianceInfo);
        new PlayerIconWidget(row.Child("Head_q5")).InitData(member.PlayerHead);
        row.Get<Text>("lab_name").Value = UIHelper.PlainName(member.PlayerHead.name);
        row.Child("Self").Active = member.PlayerId == LPlayer.I.PlayerID;
        ShowMemberDetails(row, member);

        var portrait = row.Child("Head_q5");
        portrait.OnClick(() => tapped?.Invoke(member, portrait), isAllowed: !IsSelecting);

        var toggle = row.Get<Toggle>("Toggle");
        toggle.SceneObject.Active = IsSelecting;
        if (IsSelecting)
            BindSelection(row, toggle, member);
        else
            row.OnClick(() => tapped?.Invoke(member, portrait));
    }

    void ShowMemberDetails(SceneObject row, UnionMemberInfo member)
    {
        row.Child("Power").Active = IsSelfAlliance;
        row.Get<Text>("Power/Text").Value = UIStringUtils.ExchangeCostValue(member.Power);

        row.Child("offliveBtn").Active = IsSelfAlliance && member.IsOnline;
        row.Get<Text>("OutLineTime").Value = IsSelfAlliance && !member.IsOnline ? LastSeen(member) : "";
        ShowReminder(row.Child("lab_name/TipsBtn"), member);
    }

    void BindSelection(SceneObject row, Toggle toggle, UnionMemberInfo member)
    {
        toggle.Show(Selected?.PlayerId == member.PlayerId, isOn =>
        {
            if (isOn) Selected = member;
            list.RefreshAllShownItem();
        });
        row.OnClick(() => toggle.On = true);
    }

    void ShowReminder(SceneObject button, UnionMemberInfo member)
    {
        // A member who has been online may be reminded again.
        if (member.IsOnline) reminded.Remove(member.PlayerId);

        button.Active = IsSelfAlliance && !member.IsOnline && LAllianceMgr.I.HavePermission(AlliancePermissionEnum.CheckOnline);
        button.OnClick(() =>
        {
            reminded.Add(member.PlayerId);
            LAllianceMgr.I.ReqUnionMemberMessagePush(member.PlayerId);
            FloatTips.FloatKey("Alliance_reminder_sent");
        }, unless: () => reminded.Contains(member.PlayerId) ? "Alliance_reminder_sent" : null);
    }

    static string LastSeen(UnionMemberInfo member)
    {
        long seconds = Math.Max(0, GameTime.Time - member.LogoutTs) / 1000;
        string days = SCommon.Seconds2D(seconds);
        string time = days == "" ? SCommon.Seconds2DHMFull(seconds) : days;
        return time == "" ? "" : $"[{LocalizationMgr.Format("Alliance_Member_Last_Online_Text", time)}]";
    }
}
