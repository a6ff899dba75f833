namespace Skeln;

/// <summary>A dial with one button per slice. Turning it or clicking a button shows the view of that slice.</summary>
public sealed class RollPlate : Component, IDragHandler
{
    const int InitialSlice = 1;

    public SceneObject[] Buttons = [], views = [];

    /// <summary>The part that turns.</summary>
    public SceneObject rollPlate;

    public SceneObject? BtnHide;
    public int slices = 1;

    /// <summary>Size of the views while the dial is visible, as a fraction of their full size.</summary>
    public Vector2 sizeScale = Vector2.One;

    /// <summary>The names of a button's label and icon.</summary>
    public string mButtonName = "Text", mButtonIcon = "Icon";

    int currentRollIndex = InitialSlice;
    Vector2? bigViewSize;
    float beginDegree, lastDegree;

    float SliceDegrees => 360f / slices;

    public void ShowView(int index)
    {
        currentRollIndex = index;
        rollPlate.Transform.LocalEuler = new(0, 0, SliceDegrees * (index - InitialSlice));
        for (int i = 0; i < views.Length; i++)
        {
            views[i].Active = i == index;
            Buttons[i].FindChild(mButtonName)?.Active = i == index;
        }

        UIInput.Selected = Buttons[index];
        Buttons[index].FindChild(mButtonIcon)?.Transform.Rotation = Quaternion.Identity;
    }

    public void HideRollPlate()
    {
        ResizeViews(Vector2.One);
        SceneObject.Active = false;
    }

    public void OnBeginDrag(PointerData data)
    {
        beginDegree = DegreesAt(data.PressPosition, data.Camera);
        lastDegree = beginDegree;
    }

    public void OnDrag(PointerData data)
    {
        float degrees = DegreesAt(data.Position, data.Camera);
        rollPlate.Transform.LocalEuler += new Vector3(0, 0, degrees - lastDegree);
        lastDegree = degrees;
    }

    /// <summary>Snaps to the nearest slice. If that has no view, the dial stays where the drag has left it.</summary>
    public void OnEndDrag(PointerData data)
    {
        int steps = (int)MathF.Round((DegreesAt(data.Position, data.Camera) - beginDegree + 360) / SliceDegrees);
        currentRollIndex = (currentRollIndex + steps) % slices;
        if (currentRollIndex < views.Length) ShowView(currentRollIndex);
    }

    protected override void OnEnable()
    {
        if (bigViewSize != null) ResizeViews(sizeScale);
    }

    protected override void OnStart()
    {
        ResizeViews(sizeScale);
        foreach (int i in Enumerable.Range(0, views.Length))
            Buttons[i].GetOrAdd<Button>().Clicked += () => ShowView(i);
        BtnHide.Alive?.GetOrAdd<Button>().Clicked += HideRollPlate;
        ShowView(InitialSlice);
    }

    /// <summary>Returns the angle around the centre of the dial, counterclockwise.</summary>
    float DegreesAt(Vector2 screenPoint, Camera? camera)
    {
        var middle = camera.Alive?.WorldToScreen(Transform.Position) ?? Transform.Position;
        var direction = screenPoint - middle.XY;
        return float.RadiansToDegrees(MathF.Atan2(direction.Y, direction.X));
    }

    void ResizeViews(Vector2 share)
    {
        bigViewSize ??= views[0].RectTransform.Size;
        foreach (var view in views) view.RectTransform.Size = bigViewSize.Value * share;
    }
}
