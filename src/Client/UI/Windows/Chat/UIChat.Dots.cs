namespace UI;

// What waits elsewhere: on the alliance's tab the lines that its members have written, on the letter those that nobody has read.
public sealed partial class UIChat
{
    [PopupEvent(TEventType.RedPointNumChange)]
    void ShowUnreadLines() => ShowDot(Belt + "/tabs/tab4/redPoint", LSocialRedPoint.I.SocialRedPointModule.GetRedPointNumOfNode(RedPointConfigSocial.ChatAlliance.NodeName));

    [PopupEvent(TEventType.NumMailUnreadChanged)]
    void ShowUnreadLetters() => ShowDot(Root + "left/maillBtn/redPoint", LMail.I.GetMailRedPointNum());

    void ShowDot(string path, int count)
    {
        var dot = sceneObject.Child(path);
        dot.Active = count > 0;
        dot.Get<Text>("txt_num").Value = $"{count}";
    }
}
