namespace UI;

/// <summary>One line of a talk: who says it, and a bubble with what he says. The alliance's own notices have only the bubble.</summary>
public sealed class ChatLineView(SceneObject root, ChatMessageMenu menu) : UIWidgetBase(root)
{
    /// <summary>The width of the list on a page of one column.</summary>
    const float UsualWidth = 896;

    /// <summary>The width of a list that has room for the longest lines.</summary>
    const float WidthForLongest = 942;

    [PopupField("sp_qipao")] SceneObject bubble;

    SocialContentView content = null!;

    /// <summary>Null in a notice.</summary>
    ChatSpeaker? speaker;

    /// <param name="width">The width of the list.</param>
    /// <param name="sizeChanged">The player has switched the translation.</param>
    public void Show(WrapedMessage message, float width, Action sizeChanged)
    {
        var said = SocialContentHelper.CreateSocialContent(message.rawMessage.payload);
        if (message.IsUnionSystemMsg) said = ToNotice(said);
        content.Extra = width < UsualWidth ? width - WidthForLongest : 0;
        content.Show(said, message.uniqueID, message.isSelfSend, sizeChanged);
        speaker?.Show(message);
    }

    protected override void OnInit()
    {
        content = new SocialContentView(
            bubble.Child("contentTypes"), bubble.Get<SkelnRichText>("lab"), bubble.Find<Toggle>("cont_translate/toggleTranslate"), bubble);
        if (bubble.FindChild("cont") != null) speaker = new(bubble, menu);
    }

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
}
