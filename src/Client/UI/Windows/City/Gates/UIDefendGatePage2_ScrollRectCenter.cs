namespace UI;

/// <summary>
/// Arranges the children of the scroll area as a fan: the closer a card is to the centre, the larger, straighter and higher it is. After a
/// drag, the nearest card glides to the centre. On a wide page, the cards are in a row instead, with the selected one enlarged.
/// </summary>
public sealed class UIDefendGatePage2_ScrollRectCenter : Component, IDragHandler, ITurnHandler
{
    /// <summary>Fraction of the remaining distance that a card glides in a sixtieth of a second.</summary>
    const float GlideFraction = .2f;

    /// <summary>Distance at which a glide jumps to its target, and the tolerance for rounding errors after that.</summary>
    const float Arrived = .1f, Epsilon = .001f;

    /// <summary>Distance between two cards in a row.</summary>
    const float Distance = 460;

    /// <summary>Scale of the cards in a row, and of the selected one.</summary>
    const float NormalScale = .84f, SelectedScale = .96f;

    /// <summary>How much lower the row is than the centre of the fan.</summary>
    const float RowOffset = 40;

    public SceneObject centerNode;

    /// <summary>Distance from the centre at which a card is rotated by one degree.</summary>
    public float _unitAngleOffset = 15;

    /// <summary>Distance from the centre at which a card is scaled down by a tenth.</summary>
    public float _unitScaleOffset = 200;

    /// <summary>Width of a step on the curve along which the cards are arranged.</summary>
    public float _unitPosXOffset = 10;

    /// <summary>Y position of the card in the centre.</summary>
    public float _maxPosY = -210;

    /// <summary>How much each step lowers a card: a fixed part, and a part that grows with the number of steps.</summary>
    public float _unitPosYOffset = 1, _unitPosTest = .2f;

    /// <summary>Called when a card has been selected.</summary>
    public Action? Centered;

    /// <summary>Original X position of each card, which also determines the order in a row.</summary>
    readonly Dictionary<SceneObject, float> places = [];

    RectTransform content = null!;

    /// <summary>The selected card. In a fan, it is in the centre or on its way there, and null during a drag.</summary>
    public SceneObject? CurCenterChildItem { get; private set; }

    bool IsRow => Columns.IsBroad(SceneObject);

    IEnumerable<SceneObject> Cards => content.SceneObject.Children.Where(card => card.Active);

    public void JumpToChildByName(string name)
    {
        SetUp();
        var card = content.SceneObject.FindChild(name);
        if (card != null) Center(card);
    }

    public void OnBeginDrag(PointerData data)
    {
        if (!IsRow) CurCenterChildItem = null;
    }

    public void OnEndDrag(PointerData data)
    {
        if (CurCenterChildItem != null) return;

        var nearest = Cards.MinBy(card => MathF.Abs(OffsetOf(card)));
        if (nearest != null) Center(nearest);
    }

    public void Turn(int by)
    {
        SceneObject[] cards = [.. Cards.OrderBy(OffsetOf)];
        int chosen = Array.IndexOf(cards, CurCenterChildItem);
        if (chosen >= 0) Center(cards[Math.Clamp(chosen + by, 0, cards.Length - 1)]);
    }

    protected override void OnStart() => SetUp();

    /// <summary>Ends a drag that was interrupted by hiding the cards, since the release was never received.</summary>
    protected override void OnEnable()
    {
        if (content != null && CurCenterChildItem == null) OnEndDrag(new());
    }

    protected override void OnUpdate()
    {
        foreach (var card in Cards) places.TryAdd(card, card.Transform.LocalPosition.X);
        if (IsRow)
            LineUp();
        else
            FanOut();
    }

    void SetUp()
    {
        if (content != null) return;

        var scroll = SceneObject.Get<SkelnScrollRect>();
        scroll.Unbounded = true;
        scroll.Inertia = false;
        content = scroll.Content;
    }

    void LineUp()
    {
        content.LocalPosition = content.LocalPosition with { X = 0 };
        foreach (var (index, (card, _)) in places.OrderBy(card => card.Value).Index())
        {
            bool isChosen = card == CurCenterChildItem;
            card.Transform.LocalPosition = new((index - (places.Count - 1) / 2f) * Distance, _maxPosY - RowOffset, 0);
            card.Transform.LocalScale = new(isChosen ? SelectedScale : NormalScale);
            card.Transform.LocalEuler = Vector3.Zero;
            if (isChosen) card.SiblingIndex = places.Count;
        }
    }

    void FanOut()
    {
        foreach (var (card, place) in places) card.Transform.LocalPosition = card.Transform.LocalPosition with { X = place };
        if (CurCenterChildItem != null) Glide(OffsetOf(CurCenterChildItem));

        // The card nearest to the centre is on top.
        foreach (var (index, card) in Cards.OrderByDescending(card => MathF.Abs(OffsetOf(card))).ToArray().Index())
        {
            Place(card, OffsetOf(card));
            card.SiblingIndex = index;
        }
    }

    void Center(SceneObject card)
    {
        CurCenterChildItem = card;
        Centered?.Invoke();
    }

    /// <param name="left">Remaining distance of the selected card from the centre.</param>
    void Glide(float left)
    {
        if (MathF.Abs(left) < Epsilon) return;

        const float frameTime = 1 / 60f;
        float share = 1 - MathF.Pow(1 - GlideFraction, Clock.RealDelta / frameTime);
        float step = MathF.Abs(left) < Arrived ? left : share * left;
        content.LocalPosition -= new Vector3(step, 0, 0);
    }

    float OffsetOf(SceneObject card) => centerNode.Transform.ToLocal(card.Transform.Position).X;

    void Place(SceneObject card, float offset)
    {
        float distance = MathF.Abs(offset);
        float steps = distance / _unitPosXOffset;
        var place = card.Transform;
        place.LocalScale = new(1 - .1f * distance / _unitScaleOffset);
        place.LocalEuler = new(0, 0, -offset / _unitAngleOffset);
        place.LocalPosition = place.LocalPosition with { Y = _maxPosY - steps * (_unitPosYOffset + MathF.Max(steps, 1) * _unitPosTest) };
    }
}
