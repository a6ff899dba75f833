namespace UI;

[Later("Chapter")]
public sealed class UIChapterTask : BasePopup;
