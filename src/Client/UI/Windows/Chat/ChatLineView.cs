namespace UI;

/// <summary>A chat message: its sender, and a bubble with its content. The alliance's automatic notices only have the bubble.</summary>
public sealed class ChatLineView(SceneObject root, ChatMessageMenu menu) : UIWidgetBase(root)
{
    /// <summary>Width of the list on a single-column page.</summary>
    const float DefaultWidth = 896;

    /// <summary>Width at which the list has room for the longest lines.</summary>
    const float MaxLineWidth = 942;

    [PopupField("sp_qipao")] SceneObject bubble;

    SocialContentView content = null!;

    /// <summary>Null for a notice.</summary>
    ChatSpeaker? speaker;

    /// <param name="width">The width of the list.</param>
    /// <param name="sizeChanged">Called when the player has switched the translation on or off, or when a picture has arrived late.</param>
    public void Show(WrapedMessage message, float width, Action sizeChanged)
    {
        var said = SocialContentHelper.CreateSocialContent(message.rawMessage.payload);
        if (message.IsUnionSystemMsg) said = ToNotice(said);
        content.Extra = width < DefaultWidth ? width - MaxLineWidth : 0;
        content.Show(said, message.uniqueID, message.isSelfSend, sizeChanged);
        speaker?.Show(message);
    }

    protected override void OnInit()
    {
        content = new SocialContentView(
            bubble.Child("contentTypes"), bubble.Get<SkelnRichText>("lab"), bubble.Find<Toggle>("cont_translate/toggleTranslate"), bubble);
        if (bubble.FindChild("cont") != null) speaker = new(bubble, menu);
    }

    /// <summary>
    /// A notice contains its translations, keyed by the game's language codes. Keeps the one in the player's language or, if there is none,
    /// the original text.
    /// </summary>
    static SocialContent? ToNotice(SocialContent? said)
    {
        if (said?.textContent is not { } text) return said;

        string displayText = text.contentTranslated?.GetValueOrDefault(LocalizationMgr.CurrentLanguage) ?? text.content ?? "";
        return new()
        {
            contentType = SocialContentType.TextType,
            textContent = new(LocalizationMgr.Get("Union_System_Message_Title") + displayText, null),
        };
    }
}
