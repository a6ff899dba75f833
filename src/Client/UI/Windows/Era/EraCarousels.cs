namespace UI;

/// <summary>A strip of cards. When the player releases it, the nearest card glides to the centre. Its node needs a scroll area.</summary>
public abstract class EraCarousel : Component, IDragHandler, ITurnHandler
{
    const float Arrived = .1f;

    public float MoveToCenterSpeed = 10;

    /// <summary>Distance between the centres of two adjacent cards.</summary>
    public float ItemWidth = 300;

    readonly List<SceneObject> cards = [];
    Motion motion;

    enum Motion { Resting, Dragged, Gliding }

    public IReadOnlyList<SceneObject> Cards => cards;

    /// <summary>Index of the card in the centre, or on its way there. During a drag, this is still the previous card.</summary>
    public int SelectedIndex { get; private set; }

    /// <summary>Like <see cref="SelectedIndex"/>, but -1 during a drag or if there are no cards.</summary>
    public int CurCenterIndex => motion == Motion.Dragged || cards is [] ? -1 : SelectedIndex;

    public SceneObject? CurCenterChildItem => cards.ElementAtOrDefault(CurCenterIndex);

    /// <summary>Number of cards, counted from the start, that can be moved to the centre.</summary>
    protected virtual int SelectableCount => cards.Count;

    protected int NearestIndex => ClampIndex((int)MathF.Ceiling(-Offset / ItemWidth - .5f));

    ScrollArea Scroll => field = field.Alive ?? SceneObject.Get<ScrollArea>();

    float Offset
    {
        get => Scroll.Content.AnchoredPosition.X;
        set => Scroll.Content.AnchoredPosition = Scroll.Content.AnchoredPosition with { X = value };
    }

    float Target => -SelectedIndex * ItemWidth;

    /// <summary>Appends a copy of the card at the right end.</summary>
    public SceneObject AddCard(SceneObject prototype)
    {
        var card = prototype.Clone(Scroll.Content.SceneObject);
        card.Active = true;
        card.RectTransform.AnchoredPosition = card.RectTransform.AnchoredPosition with { X = cards.Count * ItemWidth };
        cards.Add(card);
        return card;
    }

    /// <summary>Glides to a card. An index out of range is clamped to the nearest end. Does nothing if there are no cards.</summary>
    public void JumpToChild(int index)
    {
        if (cards is []) return;

        OnDragStateChange(settled: false);
        SelectedIndex = ClampIndex(index);
        motion = Motion.Gliding;
    }

    public virtual void Turn(int by) => JumpToChild(SelectedIndex + by);

    /// <summary>Completes the glide immediately.</summary>
    public void FinishGlide()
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
        SelectedIndex = NearestIndex;
        motion = Motion.Gliding;
    }

    /// <summary>Distance of a card from the centre.</summary>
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
        if (DistanceOf(SelectedIndex) < Arrived)
            FinishGlide();
        else
            OnMove();
    }

    int ClampIndex(int index) => Math.Max(0, Math.Min(index, Math.Min(SelectableCount, cards.Count) - 1));
}

/// <summary>The strip of eras. Cards become smaller and paler towards the sides.</summary>
public sealed class UIEra_EraScrollContent : EraCarousel
{
    public float MinScale = .65f;

    /// <summary>Distance from the centre at which a card has lost <see cref="MinScale"/> of its opacity; 0 for no change.</summary>
    public float _unitScaleOffset = 200;

    public UIEra? EraPanel { get; set; }

    /// <summary>The strip begins with era 1.</summary>
    public int SelectedEra => SelectedIndex + 1;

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
        EraPanel?.RefeshSelectedEra(NearestIndex);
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
    Func<int>? getSelectableCount;

    /// <summary>
    /// Raised with false when the strip starts to move, and with true and the index of the centred card when it has settled.
    /// </summary>
    public event Action<bool, int>? DragStateChange;

    protected override int SelectableCount => getSelectableCount?.Invoke() ?? 0;

    /// <summary>Despite the name, the function returns the number of cards that can be selected.</summary>
    public void SetGetMaxIndex(Func<int> countChoices) => this.getSelectableCount = countChoices;

    protected override void OnDragStateChange(bool settled) => DragStateChange?.Invoke(settled, SelectedIndex);
}

/// <summary>A strip of city skins that reports to the skin preview.</summary>
public sealed class UIEra_SkinPreviewContent : EraCarousel
{
    public UIEraSkinPreview? Panel { get; set; }

    protected override int SelectableCount => Panel?.MaxIndex ?? 0;

    protected override void OnDragStateChange(bool settled) => Panel?.ShowArrow(settled, SelectedIndex);
}
