namespace UI;

/// <summary>A bar of walls has a line between each two points.</summary>
static class WallBar
{
    public static void Divide(SceneObject lines, int points)
    {
        UIHelper.FillList(lines, points - 1);
        float lineWidth = lines.Children[0].RectTransform.Rect.Width;
        lines.Get<LayoutGroup>().Gap = new(lines.RectTransform.Rect.Width / points - lineWidth);
    }
}
