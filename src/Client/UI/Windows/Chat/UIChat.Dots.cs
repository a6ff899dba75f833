using G4;

namespace UI;

// What waits elsewhere: on the tabs what others have written, on the letter those that nobody has read, on the settings of the alliance its
// board.
public sealed partial class UIChat
{
    [PopupEvent(TEventType.RedPointNumChange)]
    void ShowUnread()
    {
        Show(ChatTabs.Alliance, RedPointConfigSocial.ChatAlliance);
        Show(ChatTabs.Follow, RedPointConfigSocial.LiveFeedMain);
        Show(ChatTabs.Notifications, RedPointConfigSocial.Notice);

        void Show(ChatTabs tab, RedPointDesc news) =>
            ShowDot($"{Belt}/tabs/tab{(int)tab}/redPoint", LSocialRedPoint.I.SocialRedPointModule.GetRedPointNumOfNode(news.NodeName));
    }

    /// <summary>The board is reached through the settings.</summary>
    [PopupEvent(TEventType.GetUnionMessageAck)]
    void ShowBoardNews() => setBtn.Child("redpoint").Active = AllianceMsgBoardGameData.I.HaveSelfUnionNewMsg;

    [PopupEvent(TEventType.NumMailUnreadChanged)]
    void ShowUnreadLetters() => ShowDot(Root + "left/maillBtn/redPoint", LMail.I.GetMailRedPointNum());

    void ShowDot(string path, int count)
    {
        var dot = sceneObject.Child(path);
        dot.Active = count > 0;
        dot.Get<Text>("txt_num").Value = $"{count}";
    }
}
