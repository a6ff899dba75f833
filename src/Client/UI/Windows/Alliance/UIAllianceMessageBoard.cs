using Game.Data;
using System.Text.Json;

namespace UI;

public sealed class UIAllianceMessageBoardData : PopupData
{
    /// <summary>The alliance to whom the board belongs.</summary>
    public long unionId;
}

/// <summary>What members and visitors have written for an alliance, and a row to write in.</summary>
[OverTab(ALLIANCE)]
[Popup("Alliance/UIAllianceMessageBoard")]
public sealed class UIAllianceMessageBoard : HistoricPopup
{
    const string Row = "Root/Content/cont_input/";

    [PopupField("Root/Content/ChatCanvas/scroll_rect")] SkelnLoopListView _loopListView;
    [PopupField(Row + "inputRoot/row/lab_describe")] SkelninputField _inputField;
    [PopupField(Row + "inputRoot/row/UnInputeableObj")] Text _unInputeableTxt;
    [PopupField("Root/TopResource")] TopResourceWidget resWidget;

    List<UnionMessageBoard> _messageDataList = [];

    public override bool PopBackEnabled => true;

    long UnionId => ((UIAllianceMessageBoardData)Data!).unionId;

    static AllianceMsgBoardGameData Boards => AllianceMsgBoardGameData.I;

    protected override void OnLoad()
    {
        sceneObject.Child(Row + "btn_send").OnClick(OnSendClickChat);
        _inputField.Entered = OnSendClickChat;
        _inputField.Changed = text =>
        {
            if (UIHelper.LimitStringWithDisplayLength(text, ChatInput.ChatChannelInputLimit, out string? limited)) _inputField.Value = limited ?? "";
        };
    }

    protected override void OnShown()
    {
        resWidget.SetData();
        OnMuted();
        Show(UnionId, []);
        Boards.ReqGetUnionMessage(UnionId);
    }

    [PopupEvent(TEventType.GetUnionMessageAck)]
    void Show(long unionId, List<UnionMessageBoard> posts)
    {
        if (unionId != UnionId) return;

        Boards.Viewed(unionId);
        bool isNew = posts.Count != _messageDataList.Count || posts is [.., var last] && last.timestamp != _messageDataList[^1].timestamp;
        if (!isNew) return;

        _messageDataList = posts;
        _loopListView.SetItems(posts.Count, FillRow);
        if (posts.Count > 0) _loopListView.MovePanelToItemIndex(posts.Count - 1);
    }

    [PopupEvent(TEventType.OnImMuted)]
    [PopupEvent(TEventType.CancelMyMute)]
    void OnMuted()
    {
        bool isMuted = LSocialReportMgr.I.ImIReported;
        _inputField.SceneObject.Active = !isMuted;
        _unInputeableTxt.SceneObject.Active = isMuted;
        if (isMuted) _unInputeableTxt.Value = ChatInput.MuteNotice;
    }

    SkelnLoopListViewItem FillRow(SkelnLoopListView view, int index)
    {
        var post = _messageDataList[index];
        bool isOwn = post.playerId == LPlayer.I.PlayerID;
        var row = view.NewListViewItem(isOwn ? "cont_right_head" : "cont_left_head")!;

        var bubble = row.SceneObject.Child("sp_qipao");
        bubble.Get<Text>("cont/sp_bk/lab_name").Value = UIHelper.PlainName(post.head?.name ?? post.name);
        var head = bubble.Child("cont/sp_bk/Head");
        new PlayerIconWidget(head).InitData(post.head);
        head.OnClick(() =>
        {
            if (!isOwn) PopupManager.I.ShowPanel<UIOtherPlayerData>(new UIOtherPlayerIdData { PlayerID = post.playerId });
        });

        var content = new SocialContentView(bubble.Child("contentTypes"), bubble.Get<SkelnRichText>("lab"), bubble.Find<Toggle>("cont_translate/toggleTranslate"), bubble);
        var text = new TextSocialContent(post.message, ReadTranslations(post.expandData));
        content.Show(new SocialContent { contentType = SocialContentType.TextType, textContent = text }, $"board{post.timestamp}", isOwn, () => view.OnItemSizeChanged(index));
        return row;
    }

    void OnSendClickChat()
    {
        if (LSocialReportMgr.I.ImIReported)
        {
            FloatTips.FloatMsg(LocalizationMgr.Format("Player_Message_Report_Text", LSocialReportMgr.I.FormateHoursTime));
            return;
        }
        if (string.IsNullOrWhiteSpace(_inputField.Value))
        {
            FloatTips.FloatKey("MAIL_neet_content");
            return;
        }

        long price = (long)MetaConfig.UnionBoardGems;
        if (price < 1)
            ConfirmSendMessage();
        else
            UIHelper.CostGoldToDo(isAgreed =>
            {
                if (isAgreed) ConfirmSendMessage();
            }, price, LocalizationMgr.Get("Alliance_Board_Title"), LocalizationMgr.Format("Union_Board_Gems_Confirm", price));
    }

    /// <summary>The translations travel with the post, so that nobody has to ask for them.</summary>
    void ConfirmSendMessage()
    {
        string text = _inputField.Value;
        long board = UnionId;
        _inputField.Value = "";
        LSocialHelper.TranslateMessageConsiderWhiteList(text, (requested, answers) =>
        {
            var translations = answers.Where(answer => requested && answer.suceeded).DistinctBy(answer => answer.destinationLanguage)
                .ToDictionary(answer => answer.destinationLanguage, answer => answer.destinationText);
            Boards.ReqUnionMessageBoard(text, JsonSerializer.Serialize(translations), board);
        });
    }

    static Dictionary<string, string> ReadTranslations(string json)
    {
        try
        {
            return json == "" ? [] : JsonSerializer.Deserialize<Dictionary<string, string>>(json) ?? [];
        }
        catch (JsonException)
        {
            // Somebody else's program has written it; the post itself can still be read.
            return [];
        }
    }
}
