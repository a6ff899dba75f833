namespace UI;

/// <summary>Nodes of a simple item cell, which subclasses fill.</summary>
public class ItemWidget(SceneObject? root) : UIWidgetBase(root)
{
    [PopupField("Icon", mandatory: false)] protected Image? m_icon;
    [PopupField("BG", mandatory: false)] protected Image? m_quality;
    [PopupField("Name", mandatory: false)] protected Text? m_name;
    [PopupField("Num", mandatory: false)] protected Text? m_num;

    /// <summary>Called once, when the widget is created, so that a subclass can initialize its own nodes.</summary>
    protected virtual void InitUI() { }

    protected override void OnInit() => InitUI();
}
