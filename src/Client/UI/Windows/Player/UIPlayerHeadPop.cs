using static UI.UIPlayerHeadPop.btnType;

namespace UI;

public sealed class UIPlayerHeadPopData : UIData
{
    /// <summary>The portrait that was clicked.</summary>
    public Transform? headTarget;

    public UIChat.PrivateChatData? playerData;

    /// <summary>Whether the portrait was clicked in a chat or on the alliance's board, rather than in the friend list.</summary>
    public bool chat;
}

/// <summary>Menu of actions beside a player's portrait.</summary>
[Popup("Player/UIPlayerHeadPop")]
[CloseOn(TEventType.ScreenLayoutChanged)]
public sealed class UIPlayerHeadPop : BasePopup
{
    public enum btnType { CHAT, PLAYERINFO, ADDFRIEND, INBLACK, VISIT, DELFRIEND, OUTBLACK, REPORTHEAD, REPORTMSG }

    [PopupField("chatMenu")] FollowTarget headMenu;
    [PopupField("chatMenu/menu/bg")] RectTransform btnsBG;
    [PopupField("chatMenu/menu/bg")] UIGrid btnsGrid;
    [PopupField("chatMenu/Head/Head_q5")] PlayerIconWidget head;
    [PopupField("bgButton")] SceneObject bgButton;

    static PopupManager Popups => PopupManager.I;
    static LFriend Friends => LFriend.I;

    public static void ConfirmRemove(Action agreed) => Confirm("CONTACTS_ContactRemove", "CONTACTS_ContactRemove_Confirm", agreed);

    protected override void OnStart() => bgButton.OnClick(() => Close());

    protected override void OnOpenStart()
    {
        if (Data is not UIPlayerHeadPopData { playerData: { } player } opened) return;

        if (opened.headTarget.Alive is { } target) headMenu.Transform.Position = target.Position;
        head.InitData(player.head);
        ListButtons(player, opened.chat ? ChoicesInChat(player) : ChoicesFor(player.ID));
        KeepOnScreen();
    }

    /// <summary>A portrait can only be reported if the player has uploaded it.</summary>
    static btnType[] ChoicesInChat(UIChat.PrivateChatData player) =>
        player.head?.useCustomHead == true ? [PLAYERINFO, REPORTHEAD, REPORTMSG] : [PLAYERINFO, REPORTMSG];

    static btnType[] ChoicesFor(long playerId)
    {
        if (Friends.IsApply(playerId)) return [CHAT, PLAYERINFO, INBLACK];
        if (Friends.IsFriend(playerId)) return [CHAT, PLAYERINFO, VISIT, DELFRIEND, INBLACK];
        return [PLAYERINFO];
    }

    void ListButtons(UIChat.PrivateChatData player, btnType[] choices)
    {
        btnsGrid.Clear();
        foreach (var choice in choices)
        {
            var row = btnsGrid.AddItem();
            row.Child("sp").Active = choice != PLAYERINFO;
            row.Child("ye").Active = choice == PLAYERINFO;
            row.FindBelow<Text>()!.Value = LocalizationMgr.Get(CaptionOf(choice));
            row.OnClick(() => Do(choice, player));
        }
    }

    /// <summary>Moves the list up beside a low portrait, and down beside a high one, so that all of it is on the screen.</summary>
    void KeepOnScreen()
    {
        btnsBG.LayoutNow();
        float height = GameInstance.UICamera.Alive is { } camera
            ? camera.WorldToScreen(headMenu.Transform.Position).Y / Screen.Height
            : .5f;
        btnsBG.AnchoredPosition = btnsBG.AnchoredPosition with { Y = (.5f - height) * btnsBG.Size.Y };
    }

    void Do(btnType choice, UIChat.PrivateChatData player)
    {
        switch (choice)
        {
            case CHAT:
                if (UIChat.StartChatWithSomeone(player)) Popups.ClearAllLayer();
                break;

            case PLAYERINFO:
                Close();
                Popups.ClearAllPanel();
                UIOtherPlayerData.Open(player.ID);
                break;

            case ADDFRIEND:
                Close();
                Friends.AddFriend(player.ID);
                break;

            case INBLACK:
                Close();
                Confirm("CONTACTS_MUT_contact_title", "CONTACTS_MUT_contact_txt", () => Friends.MutePlayerReq(player.ID));
                break;

            case VISIT:
                Close();
                Popups.ShowPanel<UIPlayerVisit>(new UIPlayerVisitData { playerTargetID = player.ID });
                break;

            case DELFRIEND:
                ConfirmRemove(() =>
                {
                    Close();
                    Friends.DelFriend(player.ID);
                });
                break;

            case OUTBLACK:
                Close();
                Friends.UnMutePlayerReq(player.ID);
                break;

            case REPORTHEAD:
                LPlayer.I.ReportCustonHeadIcon(player.ID);
                Close();
                break;

            case REPORTMSG:
                LSocialReportMgr.I.ReportPlayer(player.ID, player.head?.name ?? "");
                Close();
                break;
        }
    }

    static void Confirm(string title, string question, Action agreed) =>
        UIHelper.OpenConfirmPop(agreed, title: LocalizationMgr.Get(title), content: LocalizationMgr.Get(question));

    static string CaptionOf(btnType choice) => choice switch
    {
        CHAT => "UI_Button_Chat",
        PLAYERINFO => "PLAYER_player_info_cap",
        ADDFRIEND => "CONTACTS_Invite",
        INBLACK => "PLAYER_block_cap",
        VISIT => "CONTACTS_Visit",
        DELFRIEND => "CONTACTS_ContactRemove",
        OUTBLACK => "Player_Block_Undo",
        REPORTHEAD => "Player_Report_Avatar_Btn",
        REPORTMSG => "Player_Report_Speech_Btn",
        _ => "",
    };
}
