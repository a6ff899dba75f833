namespace UI;

/// <summary>
/// Who says a line of a talk, beside its bubble. Once he is known, a long press on the bubble opens the menu of the line.
/// </summary>
sealed class ChatSpeaker(SceneObject bubble, ChatMessageMenu menu) : UIWidgetBase(bubble)
{
    const string Place = "cont/sp_bk/";

    [PopupField(Place + "lab_name")] Text nameLabel;
    [PopupField(Place + "lab_name/ThroneIcon")] Image throneIcon;
    [PopupField(Place + "Head")] PlayerIconWidget head;

    readonly ShownPlayer player = new(bubble);

    public void Show(WrapedMessage line)
    {
        Empty();
        if (!line.isSelfSend && LSocialHelper.GetPlayerDataFromMeta(line.metaInTable) is { } stranger)
            ShowStranger(stranger, line.SenderID);
        else
            player.Show(line.SenderID, info => ShowKnown(info, line));
    }

    /// <summary>Clears what the row has shown of the one who said its last line.</summary>
    void Empty()
    {
        player.Forget();
        ShowName("");
        ShowThroneIcon(0);
        head.Empty();
        head.rootObj.OnClick(menu.Close);
        rootObj.RemoveListeners(EventTriggerType.LongPressEnd);
    }

    void ShowKnown(UnifyPlayerInfo info, WrapedMessage line)
    {
        ShowName(UIChatHelper.FormatPlayerNameInSocialByUnifyInfo(info));
        ShowThroneIcon(info.kingWarOfficial);
        head.InitData(info.head);
        if (!line.isSelfSend) head.rootObj.OnClick(() => OpenHeadMenu(info));
        rootObj.AddListener(EventTriggerType.LongPressEnd, (_, _) => menu.Open(line, info.head.name, rootObj));
    }

    /// <summary>
    /// In the room of all servers everybody says himself who he is. Only those of the player's own server can be looked up, too.
    /// </summary>
    void ShowStranger(PlayerData stranger, long id)
    {
        ShowName(UIChatHelper.FormatPlayerNameInSocialByUnifyInfo(stranger));
        ShowThroneIcon(stranger.kingWarOfficial);
        head.InitData(stranger);
        head.rootObj.OnClick(() => FloatTips.FloatKey("Player_Info_Diff_Server"));
        if (!LSocialHelper.IsOfOwnServer(stranger)) return;

        player.ShowAsOfNow(id, info =>
        {
            ShowThroneIcon(info.kingWarOfficial);
            head.rootObj.OnClick(() => OpenHeadMenu(info));
        });
    }

    /// <summary>An empty name, which isn't known yet, has no plate.</summary>
    void ShowName(string name)
    {
        nameLabel.Value = name;
        nameLabel.SceneObject.Parent!.Active = name != "";
    }

    void ShowThroneIcon(int position)
    {
        throneIcon.SceneObject.Active = position > 0;
        if (position > 0) LThroneWar.I.UpdatePositionIcon(throneIcon, position);
    }

    void OpenHeadMenu(UnifyPlayerInfo info)
    {
        menu.Close();
        PopupManager.I.ShowDialog<UIPlayerHeadPop>(new UIPlayerHeadPopData
        {
            chat = true,
            headTarget = head.rootObj.Child("Mask/Icon").Transform,
            playerData = UIChat.PrivateChatData.Of(info),
        });
    }
}
