namespace UI;

/// <summary>One line of a talk: who says it, and a bubble with what he says. The alliance's own notices have only the bubble.</summary>
public sealed class ChatLineView(SceneObject root, ChatMessageMenu menu) : UIWidgetBase(root)
{
    const string Speaker = "sp_qipao/cont/sp_bk/";

    /// <summary>The width of the list on a page of one column.</summary>
    const float UsualWidth = 896;

    /// <summary>The width of a list that has room for the longest lines.</summary>
    const float WidthForLongest = 942;

    [PopupField("sp_qipao")] SceneObject bubble;
    [PopupField(Speaker + "lab_name", mandatory: false)] Text? nameLabel;
    [PopupField(Speaker + "lab_name/ThroneIcon", mandatory: false)] Image? throneIcon;
    [PopupField(Speaker + "Head", mandatory: false)] PlayerIconWidget? head;

    SocialContentView content = null!;
    WrapedMessage line = null!;
    int waitingForSpeaker;

    /// <param name="width">The width of the list.</param>
    /// <param name="sizeChanged">The player has switched the translation.</param>
    public void Show(WrapedMessage message, float width, Action sizeChanged)
    {
        content.Extra = width < UsualWidth ? width - WidthForLongest : 0;
        line = message;
        LUnifyPlayerInfoCache.I.CancelRequest(waitingForSpeaker);

        var said = SocialContentHelper.CreateSocialContent(message.rawMessage.payload);
        if (message.IsUnionSystemMsg) said = ToNotice(said);
        content.Show(said, message.uniqueID, message.isSelfSend, sizeChanged);
        if (message.IsUnionSystemMsg || nameLabel == null) return;

        ForgetSpeaker();
        if (!message.isSelfSend && LSocialHelper.GetPlayerDataFromMeta(message.metaInTable) is { } stranger)
            ShowStranger(stranger);
        else if (SocialContentDisplayProxy.GetUnifyPlayerInfo(message.SenderID) is { } known)
            ShowSpeaker(known);
        else if (message.SenderID > 0)
            waitingForSpeaker = LUnifyPlayerInfoCache.I.RequestUnifyPlayerInfo(message.SenderID, ShowSpeaker);
    }

    protected override void OnInit() => content = new SocialContentView(
        bubble.Child("contentTypes"), bubble.Get<SkelnRichText>("lab"), bubble.Find<Toggle>("cont_translate/toggleTranslate"), bubble);

    /// <summary>A notice comes in all languages, by the game's own names for them, and is shown in the player's alone.</summary>
    static SocialContent? ToNotice(SocialContent? said)
    {
        if (said?.textContent is not { } text) return said;

        string words = text.contentTranslated?.GetValueOrDefault(LocalizationMgr.CurrentLanguage) ?? text.content ?? "";
        return new()
        {
            contentType = SocialContentType.TextType,
            textContent = new(LocalizationMgr.Get("Union_System_Message_Title") + words, null),
        };
    }

    /// <summary>Clears what the row has shown of the one who said its last line.</summary>
    void ForgetSpeaker()
    {
        ShowName("");
        head!.Empty();
        head.rootObj.OnClick(menu.Close);
        bubble.RemoveListeners(EventTriggerType.LongPressEnd);
        ShowThroneIcon(0);
    }

    void ShowSpeaker(UnifyPlayerInfo? info)
    {
        if (info == null || rootObj.Alive == null) return;

        ShowName(UIChatHelper.FormatPlayerNameInSocialByUnifyInfo(info));
        head!.InitData(info.head);
        ShowThroneIcon(info.kingWarOfficial);
        var pressed = line;
        bubble.AddListener(EventTriggerType.LongPressEnd, (_, _) => menu.Open(pressed, info.head.name, bubble));
        if (!line.isSelfSend) head.rootObj.OnClick(() => OpenHeadMenu(info));
    }

    /// <summary>
    /// In the room of all servers everybody says himself who he is. Only those of the player's own server can be looked up, too.
    /// </summary>
    void ShowStranger(PlayerData stranger)
    {
        ShowName(UIChatHelper.FormatPlayerNameInSocialByUnifyInfo(stranger));
        head!.InitData(stranger);
        ShowThroneIcon(stranger.kingWarOfficial);
        head.rootObj.OnClick(() => FloatTips.FloatKey("Player_Info_Diff_Server"));
        if (!LSocialHelper.IsOfOwnServer(stranger)) return;

        waitingForSpeaker = LUnifyPlayerInfoCache.I.RequestUnifyPlayerInfo(line.SenderID, info =>
        {
            if (info == null || rootObj.Alive == null) return;

            ShowThroneIcon(info.kingWarOfficial);
            head.rootObj.OnClick(() => OpenHeadMenu(info));
        });
    }

    /// <summary>An empty name, which isn't known yet, has no plate.</summary>
    void ShowName(string name)
    {
        nameLabel!.Value = name;
        nameLabel.SceneObject.Parent!.Active = name != "";
    }

    void ShowThroneIcon(int position)
    {
        throneIcon!.SceneObject.Active = position > 0;
        if (position > 0) LThroneWar.I.UpdatePositionIcon(throneIcon, position);
    }

    void OpenHeadMenu(UnifyPlayerInfo player)
    {
        menu.Close();
        PopupManager.I.ShowDialog<UIPlayerHeadPop>(new UIPlayerHeadPopData
        {
            chat = true,
            headTarget = head!.rootObj.Child("Mask/Icon").Transform,
            playerData = UIChat.PrivateChatData.Of(player),
        });
    }
}
