namespace UI;

public enum AllianceMemberOperationType
{
    MEMBER_INFO = 1, SEND_MESSAGE, Down, UP, DISMISS, TRANSFER, ONLINE, RSS_HELP, Fire, KICK, Impeach
}

public sealed class UIAllianceOperationPopData : PopupData
{
    public bool IsLeader, TargetIsLeader;

    /// <summary>The player's own rank.</summary>
    public int MemberLv;

    /// <summary>Position of the other member; 0 for none.</summary>
    public int TargetOfficialLv;

    public UnionMemberInfo Target = new();

    /// <summary>The member's portrait, beside which the menu opens.</summary>
    public SceneObject? trans;

    public Action<AllianceMemberOperationType>? OnOpClick;
}

/// <summary>Template reference to the badge on the portrait.</summary>
public sealed class UIAllianceOperation : UIWidget
{
    public UIMemberItem member;
}

/// <summary>Menu of actions for another member, beside their portrait.</summary>
[CloseOn(TEventType.AllianceExiting, TEventType.AllianceInfoChange, TEventType.ScreenLayoutChanged)]
[Popup("Alliance/UI5013AllianceTips_q5")]
public sealed class UIAllianceOperationPop : HistoricPopup
{
    const int MinRank = 1;

    [PopupField("Animation")] RectTransform menu;
    [PopupField("Animation/Cont/Head_q5/Grid")] RectTransform grid;
    [PopupField("Animation/Cont/Head_q5")] PlayerIconWidget head;
    [PopupField("")] UIAllianceOperation parts;

    /// <summary>Position of the entries when there is room for them beside the portrait.</summary>
    Vector2 positionBesidePortrait;

    public override bool PopBackEnabled => true;

    UIAllianceOperationPopData Request => (UIAllianceOperationPopData)Data!;

    protected override void OnLoad()
    {
        sceneObject.Child("spMask").OnClick(() => Close());
        positionBesidePortrait = grid.AnchoredPosition;
    }

    protected override void OnShown()
    {
        head.InitData(Request.Target.PlayerHead);
        parts.member.init(Request.Target);

        UIHelper.FillList(grid.SceneObject, Entries().ToList(), (button, entry) => ShowEntry(button, entry.Type, entry.Key));
        Place();
    }

    void ShowEntry(SceneObject buttons, AllianceMemberOperationType type, string key)
    {
        bool isRed = type == AllianceMemberOperationType.KICK;
        buttons.Child("BtnRed").Active = isRed;
        buttons.Child("BtnInfo").Active = !isRed;

        var button = buttons.Child(isRed ? "BtnRed" : "BtnInfo");
        button.Get<UniformText>("UniformText").Text = LocalizationMgr.Get(key);
        button.OnClick(() => Choose(type));
    }

    void Choose(AllianceMemberOperationType type)
    {
        // Closing the window clears the request.
        var chosen = Request.OnOpClick;
        Close();
        chosen?.Invoke(type);
    }

    IEnumerable<(AllianceMemberOperationType Type, string Key)> Entries()
    {
        int own = Request.MemberLv;
        int target = Request.Target.Cls;
        bool hasPosition = Request.TargetOfficialLv > 0;
        yield return (AllianceMemberOperationType.MEMBER_INFO, "UNION_member_info");
        if (Request.TargetIsLeader)
            yield return (AllianceMemberOperationType.Impeach, "Alliance_Btn_Cap_Impeach");

        bool mayJudge = Request.IsLeader || (own > MinRank && !hasPosition && !Request.TargetIsLeader);
        if (!mayJudge) yield break;

        if (Request.IsLeader && hasPosition)
        {
            yield return (AllianceMemberOperationType.DISMISS, "Union_Position_Demotion");
            yield return (AllianceMemberOperationType.Fire, "Union_Position_Remove_official");
        }
        else if (LAllianceMgr.I.HavePermission(AlliancePermissionEnum.SetClass))
        {
            if (own > target + 1 && target < MetaConfig.Official_Class_Max)
                yield return (AllianceMemberOperationType.UP, "Union_Member_Class_Up");
            if (own > target && target != MinRank)
                yield return (AllianceMemberOperationType.Down, "Union_Member_Class_Down");
        }

        if (Request.IsLeader)
            yield return (AllianceMemberOperationType.TRANSFER, "UNION_member_transfer_leader");
        if (own > target && LAllianceMgr.I.HavePermission(AlliancePermissionEnum.Kick))
            yield return (AllianceMemberOperationType.KICK, "UNION_member_remove_title");
    }

    /// <summary>Places the menu at the corner of the portrait, and moves its entries inwards if they would leave the screen.</summary>
    void Place()
    {
        if (Request.trans.Alive is not { } portrait) return;

        const int bottomLeft = 0, topRight = 2;
        var root = sceneObject.RectTransform;
        menu.AnchoredPosition = CornerOf(portrait.RectTransform, topRight) - root.Rect.Min;

        grid.AnchoredPosition = positionBesidePortrait;
        grid.LayoutNow();
        var screenLow = root.Rect.Center - Screen.Units / 2;
        var screenHigh = root.Rect.Center + Screen.Units / 2;
        var beyondLow = Vector2.Max(screenLow - CornerOf(grid, bottomLeft), Vector2.Zero);
        var beyondHigh = Vector2.Min(screenHigh - CornerOf(grid, topRight), Vector2.Zero);
        grid.AnchoredPosition += beyondLow + beyondHigh;
    }

    /// <param name="corner">Index of the corner, as in <see cref="RectTransform.WorldCorners"/>.</param>
    Vector2 CornerOf(RectTransform rect, int corner)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        rect.WorldCorners(corners);
        return sceneObject.Transform.ToLocal(corners[corner]).XY;
    }
}
