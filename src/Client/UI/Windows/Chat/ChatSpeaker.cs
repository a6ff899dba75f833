namespace UI;

/// <summary>
/// Sender of a message, beside its bubble. Once the sender is known, a long press on the bubble opens the message's menu, except for other
/// players' messages in the channel for all servers.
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

    /// <summary>Clears the previous message's sender from the row.</summary>
    void Empty()
    {
        player.CancelRequest();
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
    /// Shows the sender's own data, which is attached to messages in the channel for all servers. Only players from the same server can
    /// also be looked up.
    /// </summary>
    void ShowStranger(PlayerData stranger, long id)
    {
        ShowName(UIChatHelper.FormatPlayerNameInSocialByUnifyInfo(stranger));
        ShowThroneIcon(stranger.kingWarOfficial);
        head.InitData(stranger);
        head.rootObj.OnClick(() => FloatTips.FloatKey("Player_Info_Diff_Server"));
        if (!LSocialHelper.IsOfOwnServer(stranger)) return;

        player.ShowLatest(id, info =>
        {
            ShowThroneIcon(info.kingWarOfficial);
            head.rootObj.OnClick(() => OpenHeadMenu(info));
        });
    }

    /// <summary>Hides the name plate if the name isn't known yet.</summary>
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
