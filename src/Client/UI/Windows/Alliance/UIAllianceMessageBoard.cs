using System.Text.Json;

namespace UI;

public sealed class UIAllianceMessageBoardData : PopupData
{
    /// <summary>Alliance that the board belongs to.</summary>
    public long unionId;
}

/// <summary>An alliance's message board, with posts by members and visitors and an input row.</summary>
[OverTab(ALLIANCE)]
[Beside(typeof(UIChat), typeof(UIAllianceInfoPop))]
[CloseOn(TEventType.AllianceExiting)]
[Popup("Alliance/UIAllianceMessageBoard")]
public sealed class UIAllianceMessageBoard : HistoricPopup
{
    const string Content = "Root/Content/";

    [PopupField(Content + "ChatCanvas")] RectTransform room;
    [PopupField(Content + "ChatCanvas/scroll_rect")] SkelnLoopListView loopListView;
    [PopupField(Content + "ChatCanvas/NoMessage")] SceneObject emptyHint;
    [PopupField(Content + "cont_input")] ChatInput input;
    [PopupField(Content + "emojiListPopup")] EmojiDrawer emojis;
    [PopupField("Root/TopResource")] TopResourceWidget resWidget;

    List<UnionMessageBoard> messageDataList = [];

    /// <summary>The last message sent. It stays in the input row until the server accepts it.</summary>
    string sentText = "";

    public override bool PopBackEnabled => true;

    long UnionId => ((UIAllianceMessageBoardData)Data!).unionId;

    static AllianceMsgBoardGameData Boards => AllianceMsgBoardGameData.I;

    protected override void OnLoad()
    {
        input.Sending = OnSendClickChat;
        emojis.Row = input.rootObj;
        emojis.Chosen = input.Write;

        float foot = room.OffsetMin.Y;
        emojis.Moved = height =>
        {
            room.OffsetMin = room.OffsetMin with { Y = foot + height };
            ScrollToNewest();
        };
        input.rootObj.Child("btn_smiley").OnClick(ToggleEmojis);
    }

    protected override void OnShown()
    {
        resWidget.SetData();
        input.Open($"{UnionId}", isCrossServer: false);
        emojis.Toggle(false);
        OnMuted();
        Show(UnionId, []);
        emptyHint.Active = false;

        // Wait a frame, until a wide screen has arranged the window.
        long board = UnionId;
        RoutineMgr.DelayFrameCall(1, () => Boards.ReqGetUnionMessage(board));
        MessageMgr.RegisterMsg<UnionMessageBoardAck>(this, OnPosted);
    }

    protected internal override void OnBack()
    {
        if (emojis.IsOpen)
            emojis.Toggle(false);
        else
            base.OnBack();
    }

    void OnPosted(UnionMessageBoardAck answer)
    {
        if (answer.err == ErrCodeSuccess && input.Words == sentText) input.Empty();
    }

    [PopupEvent(TEventType.GetUnionMessageAck)]
    void Show(long unionId, List<UnionMessageBoard> posts)
    {
        if (unionId != UnionId) return;

        Boards.Viewed(unionId);
        emptyHint.Active = posts is [];
        bool isShown = posts.Count == messageDataList.Count
            && posts.LastOrDefault()?.timestamp == messageDataList.LastOrDefault()?.timestamp;
        if (isShown) return;

        messageDataList = posts;
        loopListView.SetItems(posts.Count, FillRow);
        ScrollToNewest();
    }

    /// <summary>Reloads the posts when the list of blocked players has changed, since their posts are hidden.</summary>
    [PopupEvent(TEventType.FriendBlackListRefresh)]
    void RequestMessages() => Boards.ReqGetUnionMessage(UnionId);

    void ToggleEmojis()
    {
        if (ChatInput.EnsureCanWrite(ToggleEmojis)) emojis.Toggle(!emojis.IsOpen);
    }

    [PopupEvent(TEventType.ScreenLayoutChanged)]
    void ScrollToNewest()
    {
        if (messageDataList.Count > 0) loopListView.MovePanelToItemIndex(messageDataList.Count - 1);
    }

    [PopupEvent(TEventType.OnImMuted)]
    [PopupEvent(TEventType.CancelMyMute)]
    void OnMuted() => input.SetInputeable(!LSocialReportMgr.I.ImIReported);

    SkelnLoopListViewItem FillRow(SkelnLoopListView view, int index)
    {
        var post = messageDataList[index];
        bool isOwn = post.playerId == LPlayer.I.PlayerID;
        var row = view.NewListViewItem(isOwn ? "cont_right_head" : "cont_left_head")!;
        var bubble = row.SceneObject.Child("sp_qipao");
        ShowAuthor(bubble, post, isOwn);

        var content = new SocialContent
        {
            contentType = SocialContentType.TextType,
            textContent = new TextSocialContent(post.message, ReadTranslations(post.expandData)),
        };
        var contentView = new SocialContentView(
            bubble.Child("contentTypes"), bubble.Get<SkelnRichText>("lab"), bubble.Find<Toggle>("cont_translate/toggleTranslate"), bubble);
        contentView.Show(content, $"board{post.timestamp}", isOwn, () => view.OnItemSizeChanged(index));
        return row;
    }

    static void ShowAuthor(SceneObject bubble, UnionMessageBoard post, bool isOwn)
    {
        bubble.Get<Text>("cont/sp_bk/lab_name").Value = UIHelper.PlainName(post.head?.name ?? post.name);
        var head = bubble.Child("cont/sp_bk/Head");
        new PlayerIconWidget(head).InitData(post.head);
        head.OnClick(() =>
        {
            if (isOwn) return;

            PopupManager.I.ShowDialog<UIPlayerHeadPop>(new UIPlayerHeadPopData
            {
                chat = true,
                headTarget = head.Child("Mask/Icon").Transform,
                playerData = new UIChat.PrivateChatData { ID = post.playerId, head = post.head },
            });
        });
    }

    /// <returns>False, so that the text stays in the input row.</returns>
    bool OnSendClickChat(string text)
    {
        emojis.Toggle(false);
        long price = MetaConfig.UnionBoardGems;
        string question = LocalizationMgr.Format("Union_Board_Gems_Confirm", ColorText.OfPrice(price));
        UIHelper.CostGoldToDo(() => Post(text), price, LocalizationMgr.Get("Alliance_Board_Title"), question);
        return false;
    }

    /// <summary>Posts the text together with its translations, so that readers don't have to request them.</summary>
    void Post(string text)
    {
        sentText = text;
        long board = UnionId;
        LSocialHelper.Translate(
            text, translations => Boards.ReqUnionMessageBoard(text, JsonSerializer.Serialize(translations), board));
    }

    static Dictionary<string, string> ReadTranslations(string json)
    {
        try
        {
            return json == "" ? [] : JsonSerializer.Deserialize<Dictionary<string, string>>(json) ?? [];
        }
        catch (JsonException)
        {
            // The data comes from another player's client and may be malformed. The post itself is still readable.
            return [];
        }
    }
}
