namespace UI;

/// <summary>Shows the results of fights on the map, above the position of each fight, for several seconds.</summary>
sealed class FightResults(UIFightHead layer, SceneObject template)
{
    readonly List<(SceneObject Plate, Vector3 Place)> results = [];

    public void Show(Vector3 place, bool isVictory, IReadOnlyList<TypIDVal> spoils)
    {
        const float seconds = 3.2f;
        const float aboveOrders = 310;

        var plate = template.Clone(layer.sceneObject);
        plate.Active = true;
        plate.Child(isVictory ? "Outcome/Won" : "Outcome/Lost").Active = true;
        RewardLook.ShowGains(plate.Child("Outcome/Spoils"), spoils);

        if (HasOpenOrders(place))
            plate.Child("Outcome").RectTransform.AnchoredPosition += new Vector2(0, aboveOrders);
        Arrange(plate, place);

        results.Add((plate, place));
        NTimer.CountDown(seconds, () =>
        {
            results.Remove((plate, place));
            plate.Alive?.Destroy();
        });
    }

    /// <inheritdoc cref="UIFightHead.IsAt"/>
    public bool IsAt(RectTransform sheet, Vector2 point)
    {
        foreach (var (_, place) in results)
            if (UIFightHead.IsNear(place, sheet, point)) return true;
        return false;
    }

    public void Follow()
    {
        foreach (var (plate, place) in results)
            if (plate.Alive != null) Arrange(plate, place);
    }

    /// <summary>Whether the commands of a troop are open at this position.</summary>
    static bool HasOpenOrders(Vector3 place)
    {
        const float near = 3;
        return RMapEntityManager.I.Entities.Any(entity =>
            entity is EntityPlayerTroop { IsSelected: true } && Vector3.Distance(entity.VisualPosition, place) < near);
    }

    /// <summary>
    /// Places a result above its position, but not behind the buttons at the edges of the screen. A long list of loot is scaled down to fit
    /// between them.
    /// </summary>
    void Arrange(SceneObject plate, Vector3 place)
    {
        const float buttons = 275;
        var spoils = plate.Child("Outcome/Spoils").RectTransform;
        float rim = layer.canvas!.RectTransform.Rect.Width / 2;
        float room = rim - buttons;
        float half = spoils.Rect.Width / 2;
        spoils.LocalScale = new(half > room ? room / half : 1);

        var point = layer.PointOf(place);
        float free = Math.Max(0, room - half);
        bool isOnScreen = MathF.Abs(point.X) <= rim;
        if (isOnScreen) point.X = Math.Clamp(point.X, -free, free);
        plate.RectTransform.AnchoredPosition = point;
    }
}
