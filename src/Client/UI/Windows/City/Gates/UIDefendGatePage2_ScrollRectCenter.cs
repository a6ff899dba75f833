namespace UI;

/// <summary>
/// Lays the children of the scroll area beside it out as a fan: the nearer to the middle, the larger, the straighter and the higher. After
/// a drag the nearest glides into the middle. A broad page has room for all of them in a row, in which the chosen one is larger.
/// </summary>
public sealed class UIDefendGatePage2_ScrollRectCenter : Component, IDragHandler, ITurnHandler
{
    /// <summary>The share of the way that a glide makes in a frame of a sixtieth of a second.</summary>
    const float GlideShare = .2f;

    /// <summary>So near to its goal a glide ends, and what rounding may leave of the way then.</summary>
    const float Arrived = .1f, Rounding = .001f;

    /// <summary>How far apart two cards in a row stand.</summary>
    const float Distance = 460;

    /// <summary>How large the cards in a row are, and the chosen one among them.</summary>
    const float RestSize = .84f, ChosenSize = .96f;

    /// <summary>How much lower a row lies than the middle of the fan.</summary>
    const float BelowFan = 40;

    public SceneObject centerNode;

    /// <summary>How far from the middle a card is turned by one degree.</summary>
    public float _unitAngleOffset = 15;

    /// <summary>How far from the middle a card is smaller by a tenth.</summary>
    public float _unitScaleOffset = 200;

    /// <summary>The width of a step of the curve on which the cards lie.</summary>
    public float _unitPosXOffset = 10;

    /// <summary>How high the card in the middle lies.</summary>
    public float _maxPosY = -210;

    /// <summary>How much lower each step brings a card: a fixed part, and one that grows with the steps.</summary>
    public float _unitPosYOffset = 1, _unitPosTest = .2f;

    /// <summary>A child has been chosen for the middle.</summary>
    public Action? Centered;

    /// <summary>Where each card stands in the fan, before that is dragged. A row keeps their order.</summary>
    readonly Dictionary<SceneObject, float> places = [];

    RectTransform content = null!;

    /// <summary>The card in the middle or on its way there; null during a drag.</summary>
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

    /// <summary>Ends a drag that a closing window has cut off, since its release never comes.</summary>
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
            card.Transform.LocalPosition = new((index - (places.Count - 1) / 2f) * Distance, _maxPosY - BelowFan, 0);
            card.Transform.LocalScale = new(isChosen ? ChosenSize : RestSize);
            card.Transform.LocalEuler = Vector3.Zero;
            if (isChosen) card.SiblingIndex = places.Count;
        }
    }

    void FanOut()
    {
        foreach (var (card, place) in places) card.Transform.LocalPosition = card.Transform.LocalPosition with { X = place };
        if (CurCenterChildItem != null) Glide(OffsetOf(CurCenterChildItem));

        // The nearest lies on top.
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

    /// <param name="left">How far the chosen card still stands from the middle.</param>
    void Glide(float left)
    {
        if (MathF.Abs(left) < Rounding) return;

        const float frameTime = 1 / 60f;
        float share = 1 - MathF.Pow(1 - GlideShare, Clock.RealDelta / frameTime);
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
