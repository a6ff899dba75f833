namespace UI;

/// <summary>The emoji drawer in its own window. A clicked emoji is added to the chat's input row, and the window stays open.</summary>
public sealed class UISocialEmojiListPopup : UIBase
{
    public override string assetPath => "Chat/emojiListPopup";

    public override EPopPanelType PopPanelType => EPopPanelType.PopUp;

    protected override void OnLoad()
    {
        var grid = sceneObject.Child("animation/emojiList/grid");
        var prototype = sceneObject.Child("itemToClone/emojiIconItem");
        foreach (var emoji in EmojiPacks.Pictures)
        {
            var item = prototype.Clone(grid);
            item.Get<Image>("icon").Picture = emoji.Sprite;
            item.OnClick(() => EventMgr.FireEvent(TEventType.ChatInputCustomizedEmoji, EmojiPacks.TagOf(emoji.Tag)));
        }
    }
}
