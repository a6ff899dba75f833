namespace UI;

/// <summary>Draws the lines between the points of a wall bar.</summary>
static class WallBar
{
    public static void DrawDividers(SceneObject lines, int points)
    {
        UIHelper.FillList(lines, points - 1);
        float lineWidth = lines.Children[0].RectTransform.Rect.Width;
        lines.Get<LayoutGroup>().Gap = new(lines.RectTransform.Rect.Width / points - lineWidth);
    }
}
