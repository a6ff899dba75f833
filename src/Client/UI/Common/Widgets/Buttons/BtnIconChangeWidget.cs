namespace UI;

/// <summary>A button that shows one of two pictures.</summary>
public class BtnIconChangeWidget(SceneObject? root) : BaseBtnWidget(root)
{
    [PopupField("Icon1", mandatory: false)] Image? img1;
    [PopupField("Icon2", mandatory: false)] Image? img2;

    bool showsFirst;

    public void SetData(bool isNormal)
    {
        if ((isNormal ? img1 : img2) == null) return;

        showsFirst = isNormal;
        img1.Alive?.Enabled = isNormal;
        img2.Alive?.Enabled = !isNormal;
    }

    public override bool SetData()
    {
        SetData(isNormal: true);
        return true;
    }

    /// <summary>Shows the other picture.</summary>
    public void SetImage() => SetData(!showsFirst);
}
