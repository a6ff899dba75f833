namespace UI;

/// <summary>A button that shows one of two pictures.</summary>
public class BtnIconChangeWidget(SceneObject? root) : BaseBtnWidget(root)
{
    [PopupField("Icon1", mandatory: false)] Image? img1;
    [PopupField("Icon2", mandatory: false)] Image? img2;

    bool firstIsNext = true;

    public void SetData(bool isNormal)
    {
        firstIsNext = isNormal;
        SetImage();
    }

    public override bool SetData()
    {
        SetData(isNormal: true);
        return true;
    }

    /// <summary>Shows the other picture.</summary>
    public void SetImage()
    {
        if ((firstIsNext ? img1 : img2) == null) return;

        img1.Alive?.Enabled = firstIsNext;
        img2.Alive?.Enabled = !firstIsNext;
        firstIsNext = !firstIsNext;
    }
}
