namespace UI;

/// <summary>The message pinned at the top of a room. The other messages start below it.</summary>
public sealed class PinnedLine(SceneObject root) : UIWidgetBase(root)
{
    const float Height = 100;

    [PopupField("text")] SkelnRichText words;
    [PopupField("unpin")] SceneObject unpinButton;

    string room = "";

    /// <summary>The message list that has made room for the pinned message; null if nothing is pinned.</summary>
    RectTransform? talk;

    /// <summary>Top of the message list when nothing is pinned.</summary>
    float chatTop;

    /// <summary>Called when the player clicks the pinned message to find it in the list.</summary>
    public Action<WrapedMessage> Chosen { get; set; } = _ => { };

    /// <param name="canvas">The canvas that shows the room's messages.</param>
    public void Show(string shownRoom, SceneObject canvas)
    {
        Hide();
        if (LChatPinMessage.I.PinnedMessages.GetValueOrDefault(shownRoom)?.payload?.textPayloadValue?.content is not { } line)
            return;

        room = shownRoom;
        words.Source = UIChatHelper.ConvertToDisplayText(line);
        unpinButton.Active = LChatPinMessage.CanPin(room);

        talk = canvas.Child("scroll_rect").RectTransform;
        chatTop = talk.OffsetMax.Y;
        talk.OffsetMax = talk.OffsetMax with { Y = chatTop - Height };
        rootObj.SetParent(canvas, keepPlace: false);
        rootObj.RectTransform.AnchoredPosition = new(0, chatTop);
        rootObj.Active = true;
    }

    protected override void OnInit()
    {
        rootObj.Child("bg/bgForeground").OnClick(Choose);
        unpinButton.OnClick(() => LChatPinMessage.UnPinMessage(room));
    }

    void Choose()
    {
        if (!LChatPinMessage.I.PinnedMessages.TryGetValue(room, out var line)) return;

        LChatPinMessage.I.GetContentOfPinnedMessage(room);
        Chosen(new WrapedMessage(line));
    }

    void Hide()
    {
        rootObj.Active = false;
        if (talk != null) talk.OffsetMax = talk.OffsetMax with { Y = chatTop };
        talk = null;
    }
}
