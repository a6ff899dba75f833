namespace UI;

/// <summary>
/// Animates the gains of a donation, which float up from the window. It is separate from the pages, since the last donation for a level
/// replaces the donation page with the research page.
/// </summary>
public sealed class TechDonateFlyEffectWidget(SceneObject root) : UIWidgetBase(root)
{
    const float Height = 220;
    const float Seconds = .7f;

    public void SetData(CUnionTech row, int multiple)
    {
        Fly("Contribution", "Text", $"+{row.GetContribution * multiple}");
        Fly("Stone", "Text", $"+{row.GetExp * multiple}");
        if (multiple > 1) Fly("Text", "Time", $"x{multiple}");
    }

    void Fly(string source, string label, string text)
    {
        var copy = rootObj.Child(source).Clone(rootObj);
        copy.Active = true;
        copy.Get<Text>(label).Value = text;
        Tween.MoveLocal(copy.Transform, copy.Transform.LocalPosition + new Vector3(0, Height, 0), Seconds).OnEnd(() => copy.Destroy());
    }
}
