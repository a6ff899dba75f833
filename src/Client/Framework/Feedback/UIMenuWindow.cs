namespace UI;

/// <summary>Appearance of a menu button, selected or not.</summary>
public sealed class UIMenuWindow(Image activeBgImg, Image unActiveBgImg, Image selectImg, Text titleText, Transform tran)
{
    public void UpdateSelect(bool select)
    {
        selectImg.Enabled = select;
        activeBgImg.Enabled = select;
        titleText.Enabled = select;
        unActiveBgImg.Enabled = !select;
    }

    public void UpdateScale(Vector3 scale) => tran.LocalScale = scale;
}
