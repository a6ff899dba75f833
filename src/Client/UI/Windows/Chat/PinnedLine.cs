namespace UI;

/// <summary>The line that a room keeps in everybody's sight. The talk begins below it.</summary>
public sealed class PinnedLine(SceneObject root) : UIWidgetBase(root)
{
    const float Height = 100;

    [PopupField("text")] SkelnRichText words;
    [PopupField("unpin")] SceneObject unpinButton;

    string room = "";

    /// <summary>The talk that has made room for the line; null while none is pinned.</summary>
    RectTransform? talk;

    /// <summary>Where the talk begins without the line.</summary>
    float talkTop;

    /// <summary>The player wants to see it among the other lines.</summary>
    public Action<WrapedMessage> Chosen { get; set; } = _ => { };

    /// <param name="canvas">Where that room's lines are shown.</param>
    public void Show(string shownRoom, SceneObject canvas)
    {
        Hide();
        if (LChatPinMessage.I.PinnedMessages.GetValueOrDefault(shownRoom)?.payload?.textPayloadValue?.content is not { } line)
            return;

        room = shownRoom;
        words.Source = UIChatHelper.ConvertToDisplayText(line);
        unpinButton.Active = LChatPinMessage.MayPin(room);

        talk = canvas.Child("scroll_rect").RectTransform;
        talkTop = talk.OffsetMax.Y;
        talk.OffsetMax = talk.OffsetMax with { Y = talkTop - Height };
        rootObj.SetParent(canvas, keepPlace: false);
        rootObj.RectTransform.AnchoredPosition = new(0, talkTop);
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
        if (talk != null) talk.OffsetMax = talk.OffsetMax with { Y = talkTop };
        talk = null;
    }
}
