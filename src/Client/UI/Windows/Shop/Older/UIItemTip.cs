namespace UI;

public sealed class UIItemTipData : UIData
{
    /// <summary>World position that the tooltip points at.</summary>
    public Vector3 pos;

    public string tittle = "", desc = "";
}

/// <summary>A small tooltip above a cell, within the sides of the screen. There is only one, which moves to the next cell.</summary>
public sealed class UIItemTip : UIBase
{
    [PopupField("Active/tip")] SceneObject tip;
    [PopupField("Active/tip/tip")] SceneObject paper;
    [PopupField("Active/tip/tip/Title")] Text title;
    [PopupField("Active/tip/tip/Content")] Text content;

    public override string assetPath => "BattlePass/UIItemTip";

    public override EPopPanelType PopPanelType => EPopPanelType.PopUp;

    public static void ShowTip(Vector3 pos, string name, string desc)
    {
        if (WndMgr.Get<UIItemTip>() is { IsShow: true } open)
            open.ShowItemTipInfo(pos, name, desc);
        else
            WndMgr.Show<UIItemTip>(new UIItemTipData { pos = pos, tittle = name, desc = desc });
    }

    public void ShowItemTipInfo(Vector3 pos, string name, string desc)
    {
        title.Value = name;
        content.Value = desc;
        tip.Transform.Position = pos;
        paper.RectTransform.LayoutNow();
        RefreshPos();
    }

    protected override void OnShown()
    {
        var data = (UIItemTipData)InitData!;
        ShowItemTipInfo(data.pos, data.tittle, data.desc);
    }

    void RefreshPos()
    {
        float half = paper.RectTransform.Rect.Size.X / 2;
        float room = sceneObject.RectTransform.Rect.Size.X / 2 - half;
        float place = tip.Transform.LocalPosition.X;
        paper.Transform.LocalPosition = paper.Transform.LocalPosition with { X = Math.Clamp(place, -room, room) - place };
    }
}
