using G4;

namespace UI;

/// <summary>Sidebar for switching between the channels and opening the mail. Some entries show their number of unread items.</summary>
sealed class ChannelSidebar(SceneObject root) : WindowPart<UIChat>(root)
{
    const string Group = "left/skeln_tab_group";
    const string Tabs = Group + "/tabs";
    const string MailButton = "left/maillBtn/";

    [PopupField("left/leftBarTitle/titleText")] Text leftBarTitleText;
    [PopupField(Group)] SkelnTabGroup leftTabRoot;

    bool isExpanded;

    public void SetInitialTab(ChatTabs tab) => leftTabRoot.SetDefaultTabOn($"{(int)tab}");

    public void TurnOn(ChatTabs tab) => leftTabRoot.TurnTabOnByTag($"{(int)tab}");

    public void ShowTitle(ChatTabs tab) => leftBarTitleText.Value = LocalizationMgr.Get(tab switch
    {
        ChatTabs.World => "Chat_Channel_World",
        ChatTabs.Alliance => "SOCIAL_channel_name_alliance",
        ChatTabs.PrivateChat => "SOCIAL_channel_name_private_chat",
        ChatTabs.CrossServer => "Chat_Channel_CrossServer",
        ChatTabs.Hot => "Feed_hot",
        ChatTabs.Follow => "Feed_follow",
        ChatTabs.Notifications => "SOCIAL_channel_name_notification",
        _ => "SOCIAL_channel_name_livefeed",
    });

    /// <summary>Collapses the sidebar. Returns false if it wasn't expanded.</summary>
    public bool Fold()
    {
        bool wasOut = isExpanded;
        Slide(false);
        return wasOut;
    }

    protected override void OnLoad()
    {
        rootObj.Child("middle/switchBtn").OnClick(() => Slide(!isExpanded));
        rootObj.Child(MailButton + "sp_icon1").OnClick(() => PopupManager.I.ShowLayer<UIMail>());
        Refusal.Set(rootObj.Child($"{Tabs}/tab{(int)ChatTabs.CrossServer}"), () => MenuOepnUtils.GetLockReason("CrossServeOpen"));
        foreach (var tab in rootObj.Child(Tabs).Children)
        {
            tab.Get<SkelnTab>().AddTabClickEvent((clicked, _) =>
            {
                var channel = (ChatTabs)int.Parse(clicked.TabTag);
                Window.OnTabClick(channel, mainMenuChange: true, force: false);
            });
        }
    }

    protected override void OnShown()
    {
        ShowUnread();
        ShowUnreadLetters();
        ShowNames();
    }

    protected override void OnHidden() => Slide(false);

    /// <summary>
    /// Expands or collapses the sidebar. Expanding it shows the channels' names and moves the open page aside. A wide enough screen always
    /// shows the names.
    /// </summary>
    void Slide(bool isOutNow)
    {
        if (isExpanded == isOutNow) return;

        isExpanded = isOutNow;
        float offset = leftTabRoot.RectTransform.Size.X * (isExpanded ? 1 : -1);
        foreach (string part in new[] { "left", "middle", "middle_left" })
            rootObj.Child(part).Transform.LocalPosition += new Vector3(offset, 0, 0);
        ShowNames();
    }

    [PopupEvent(TEventType.ScreenLayoutChanged)]
    void OnScreenLayoutChanged()
    {
        if (Screen.IsWide) Slide(false);
        ShowNames();
    }

    /// <summary>Shows the channels' names only if they fit. A screen only slightly wider than a phone's would cut them off.</summary>
    void ShowNames()
    {
        bool haveRoom = isExpanded || Screen.SideMargin >= Window.LeftMargin;
        foreach (var tab in rootObj.Child(Tabs).Children)
        {
            foreach (string iconName in new[] { "sp_icon1", "sp_icon2" })
                tab.Child($"{iconName}/Text").Active = haveRoom;
        }
    }

    [PopupEvent(TEventType.RedPointNumChange)]
    void ShowUnread()
    {
        Show(ChatTabs.Alliance, RedPointConfigSocial.ChatAlliance);
        Show(ChatTabs.Follow, RedPointConfigSocial.LiveFeedMain);
        Show(ChatTabs.Notifications, RedPointConfigSocial.Notice);

        void Show(ChatTabs tab, RedPointDesc news) =>
            ShowDot($"{Tabs}/tab{(int)tab}/redPoint", LSocialRedPoint.I.SocialRedPointModule.GetRedPointNumOfNode(news.NodeName));
    }

    [PopupEvent(TEventType.NumMailUnreadChanged)]
    void ShowUnreadLetters() => ShowDot(MailButton + "redPoint", LMail.I.GetMailRedPointNum());

    void ShowDot(string path, int count)
    {
        var dot = rootObj.Child(path);
        dot.Active = count > 0;
        dot.Get<Text>("txt_num").Value = $"{count}";
    }
}
