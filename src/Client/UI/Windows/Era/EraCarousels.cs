namespace UI;

/// <summary>A strip of cards that glides the nearest one into its middle when the player lets go. It stands beside a scroll area.</summary>
public abstract class EraCarousel : Component, IDragHandler, ITurnHandler
{
    const float Arrived = .1f;

    public float MoveToCenterSpeed = 10;

    /// <summary>The distance from the middle of one card to that of the next.</summary>
    public float ItemWidth = 300;

    readonly List<SceneObject> cards = [];
    Motion motion;

    enum Motion { Resting, Dragged, Gliding }

    public IReadOnlyList<SceneObject> Cards => cards;

    /// <summary>The card in the middle or on its way there. During a drag it is still the one from before.</summary>
    public int ChosenIndex { get; private set; }

    /// <summary>-1 during a drag, and without cards.</summary>
    public int CurCenterIndex => motion == Motion.Dragged || cards is [] ? -1 : ChosenIndex;

    public SceneObject? CurCenterChildItem => cards.ElementAtOrDefault(CurCenterIndex);

    /// <summary>How many of the first cards can come to the middle.</summary>
    protected virtual int Choices => cards.Count;

    protected int Nearest => Within((int)MathF.Ceiling(-Offset / ItemWidth - .5f));

    ScrollArea Scroll => field = field.Alive ?? SceneObject.Get<ScrollArea>();

    float Offset
    {
        get => Scroll.Content.AnchoredPosition.X;
        set => Scroll.Content.AnchoredPosition = Scroll.Content.AnchoredPosition with { X = value };
    }

    float Target => -ChosenIndex * ItemWidth;

    /// <summary>Adds a copy at the right end.</summary>
    public SceneObject AddCard(SceneObject prototype)
    {
        var card = prototype.Clone(Scroll.Content.SceneObject);
        card.Active = true;
        card.RectTransform.AnchoredPosition = card.RectTransform.AnchoredPosition with { X = cards.Count * ItemWidth };
        cards.Add(card);
        return card;
    }

    /// <summary>An index beyond an end means the card at that end. An empty strip stays as it is.</summary>
    public void JumpToChild(int index)
    {
        if (cards is []) return;

        OnDragStateChange(settled: false);
        ChosenIndex = Within(index);
        motion = Motion.Gliding;
    }

    public virtual void Turn(int by) => JumpToChild(ChosenIndex + by);

    /// <summary>Ends the glide at once.</summary>
    public void Settle()
    {
        if (motion != Motion.Gliding) return;

        Offset = Target;
        motion = Motion.Resting;
        OnMove();
        OnDragStateChange(settled: true);
    }

    public void OnBeginDrag(PointerData data)
    {
        OnDragStateChange(settled: false);
        motion = Motion.Dragged;
    }

    public void OnDrag(PointerData data) => OnMove();

    public virtual void OnEndDrag(PointerData data)
    {
        ChosenIndex = Nearest;
        motion = Motion.Gliding;
    }

    /// <summary>How far a card stands from the middle.</summary>
    protected float DistanceOf(int index) => Math.Abs(Offset + index * ItemWidth);

    protected virtual void OnMove() { }

    protected virtual void OnDragStateChange(bool settled) { }

    protected override void OnCreate()
    {
        Scroll.Unbounded = true;
        Scroll.Inertia = false;
    }

    protected override void OnLateUpdate()
    {
        if (motion == Motion.Dragged) OnMove();
        if (motion != Motion.Gliding) return;

        Offset = float.Lerp(Offset, Target, Math.Min(1, MoveToCenterSpeed * Clock.RealDelta));
        if (DistanceOf(ChosenIndex) < Arrived)
            Settle();
        else
            OnMove();
    }

    int Within(int index) => Math.Max(0, Math.Min(index, Math.Min(Choices, cards.Count) - 1));
}

/// <summary>The strip of eras. Cards shrink and fade towards its sides.</summary>
public sealed class UIEra_EraScrollContent : EraCarousel
{
    public float MinScale = .65f;

    /// <summary>The distance over which a card loses <see cref="MinScale"/> of its size and colour; 0 keeps all alike.</summary>
    public float _unitScaleOffset = 200;

    public UIEra? EraPanel { get; set; }

    /// <summary>The strip begins with era 1.</summary>
    public int ChosenEra => ChosenIndex + 1;

    public override void OnEndDrag(PointerData data)
    {
        base.OnEndDrag(data);
        EraPanel?.FreshWidget();
    }

    public override void Turn(int by)
    {
        base.Turn(by);
        EraPanel?.FreshWidget();
    }

    protected override void OnMove()
    {
        if (_unitScaleOffset != 0) ShrinkTowardsSides();
        EraPanel?.RefeshSelectedEra(Nearest);
    }

    void ShrinkTowardsSides()
    {
        for (int i = 0; i < Cards.Count; i++)
        {
            float strength = 1 - MinScale * DistanceOf(i) / _unitScaleOffset;
            float scale = Math.Max(strength, MinScale);
            Cards[i].Transform.LocalScale = new(scale, scale, 1);
            Cards[i].GetOrAdd<CanvasGroup>().Alpha = Math.Max(strength, 0);
        }
    }
}

/// <summary>A strip of city skins.</summary>
public sealed class UIEra_PreviewContent : EraCarousel
{
    Func<int>? countChoices;

    /// <summary>False when the strip starts to move, true when it has settled; with the chosen index.</summary>
    public event Action<bool, int>? DragStateChange;

    protected override int Choices => countChoices?.Invoke() ?? 0;

    /// <summary>In spite of its name it is told how many cards can be chosen.</summary>
    public void SetGetMaxIndex(Func<int> countChoices) => this.countChoices = countChoices;

    protected override void OnDragStateChange(bool settled) => DragStateChange?.Invoke(settled, ChosenIndex);
}

/// <summary>A strip of city skins that reports to the skin preview.</summary>
public sealed class UIEra_SkinPreviewContent : EraCarousel
{
    public UIEraSkinPreview? Panel { get; set; }

    protected override int Choices => Panel?.MaxIndex ?? 0;

    protected override void OnDragStateChange(bool settled) => Panel?.ShowArrow(settled, ChosenIndex);
}
