namespace UI;

/// <summary>
/// A drawn hero on a face-down card. Common heroes are revealed quickly. From purple on, the card first shakes in a growing light, and from
/// orange on, the hero also appears on a stage before the card settles.
/// </summary>
public sealed class DrawnHero(SceneObject root) : UIWidgetBase(root)
{
    const int BackSpeedRow = 566, SpeedRow = 567;
    const float TurnSeconds = .5f;
    const float BuildUpSeconds = 2;
    const float SettleSeconds = .4f;

    [PopupField("Card")] Animation animation;
    [PopupField("Card/back")] Image back;
    [PopupField("Card/card_bg")] Image face;
    [PopupField("Glow")] SceneObject glow;

    /// <summary>Scale of the light's pictures at each stage.</summary>
    static readonly float[] lightScales = [2.4f, 1.8f, 1.25f];

    State state;
    NTimer.Timer? step;
    Action? onFaceUp, onStageWanted;

    /// <summary>State of the card. BuildingUp lasts from the first shake to the last light.</summary>
    enum State { Empty, FaceDown, Turning, BuildingUp, FaceUp }

    public CR8Hero Hero { get; private set; } = null!;

    /// <summary>Whether the hero has been revealed.</summary>
    public bool IsFaceUp => state == State.FaceUp;

    /// <summary>Whether the card hasn't started to turn yet.</summary>
    public bool IsFaceDown => state == State.FaceDown;

    public bool IsBuildingUp => state == State.BuildingUp;

    /// <summary>Whether this is one of ten cards. Rare ones among them don't make a sound when they shake, since all may do so at once; a
    /// single rare card does.</summary>
    public bool IsOneOfTen { get; init; }

    /// <summary>Speed of the card's animations, except the shaking.</summary>
    public static float Speed => (float)(CH<CR8Config>.I(SpeedRow)?.Val ?? 1);

    public static float BackSpeed => (float)(CH<CR8Config>.I(BackSpeedRow)?.Val ?? 1);

    HeroType Quality => (HeroType)Hero.HeroType;

    /// <summary>Orange heroes have a golden light, all other rare ones a purple one.</summary>
    string Light => Quality == HeroType.Orange ? "gold" : "purple";

    /// <summary>Resets the card and places it face down with a new hero.</summary>
    public void PlaceFaceDown(int heroId)
    {
        Clear();
        Hero = CH<CR8Hero>.I(heroId)!;
        state = State.FaceDown;

        ShowHero(face.SceneObject, face, Hero);
        UIHelper.SetImage(back, "card/back1", asyncMode: false);
        ShowSide(isFaceUp: false);

        foreach (var clip in animation.Clips) clip.Speed = clip.Name == "shake" ? BackSpeed : Speed;
        Float();
    }

    /// <param name="onFaceUp">Called when the card has been revealed for good.</param>
    /// <param name="onStageWanted">
    /// Shows an orange or better hero on a stage, after which <see cref="Settle"/> must be called. If null, there is no stage.
    /// </param>
    public void Turn(Action onFaceUp, Action? onStageWanted = null)
    {
        if (!IsFaceDown) return;

        state = State.Turning;
        this.onFaceUp = onFaceUp;
        this.onStageWanted = onStageWanted;
        if (Quality >= HeroType.Purple)
        {
            ShakeInLight();
            return;
        }

        GameAudio.PlayAudioInQ5R8(AudioID.UiCardRecruitNormalFlip);
        TurnOver(FinishTurn);
    }

    /// <summary>Reveals the hero immediately, without any effects.</summary>
    public void TurnInstantly()
    {
        Clear();
        state = State.FaceUp;
        ShowSide(isFaceUp: true);
    }

    /// <summary>Called when the hero has left the stage. Turns the card over and, shortly afterwards, shows the last light.</summary>
    public void Settle()
    {
        if (!face.SceneObject.Active) ShowSide(isFaceUp: true);
        After(SettleSeconds, Shine);
    }

    public override void Clear()
    {
        NTimer.SafeDestroy(ref step);
        animation.Stop();
        glow.Active = false;
    }

    public void OnClickBack(Action onClick) => back.SceneObject.OnClick(onClick);

    public void OnClickFace(Action onClick) => face.SceneObject.OnClick(() =>
    {
        if (IsFaceUp) onClick();
    });

    /// <summary>Fills the front of a card with the hero's portrait, grade, stars and name.</summary>
    internal static void ShowHero(SceneObject card, Image paper, CR8Hero hero)
    {
        UIHelper.SetQualityPaper(paper, hero.HeroType);
        UIHelper.SetImage(card.Get<Image>("hero"), hero.Icon6, asyncMode: false);
        HeroFigure.ShowGrade(card.Get<Image>("level_bg"), card.Get<Image>("level_bg/level"), hero);
        HeroUtils.SetHeroStarItem(card.Child("hlg"), hero.StarRating);
        card.Get<Text>("lab_name").Value = LocalizationMgr.Get(hero.Name);
    }

    void ShakeInLight()
    {
        state = State.BuildingUp;
        if (!IsOneOfTen)
        {
            bool isPurple = Quality == HeroType.Purple;
            GameAudio.PlayAudioInQ5R8(isPurple ? AudioID.UiCardRecruitPurpleFlip : AudioID.UiCardRecruitGoldenFlip);
        }

        UIHelper.SetImage(back, Quality == HeroType.Orange ? "card/back3" : "card/back2", asyncMode: false);
        animation.Play("shake");
        ShowLight(stage: 1);
        After(BuildUpSeconds / 2, BrightenLight);
    }

    void BrightenLight()
    {
        ShowLight(stage: 2);
        After(BuildUpSeconds / 2, EndBuildUp);
    }

    void EndBuildUp()
    {
        if (Quality > HeroType.Purple && onStageWanted != null)
        {
            onStageWanted();
            return;
        }

        if (IsOneOfTen) GameAudio.PlayAudioInQ5R8(AudioID.UiCardRecruitPurpleFlip);
        TurnOver(Shine);
    }

    void Shine()
    {
        if (!face.SceneObject.Active) ShowSide(isFaceUp: true);
        ShowLight(stage: 3);
        FinishTurn();
    }

    void TurnOver(Action then)
    {
        animation.Play("turn");
        After(TurnSeconds, then);
    }

    void FinishTurn()
    {
        state = State.FaceUp;
        Float();
        onFaceUp?.Invoke();
    }

    /// <summary>Starts the floating animation at a random point, so that neighbouring cards don't move in sync.</summary>
    void Float()
    {
        animation.Play("float");
        if (animation.Find("float") is { } clip) clip.Time = Dice.Between(0, clip.Length);
    }

    void ShowSide(bool isFaceUp)
    {
        back.SceneObject.Active = !isFaceUp;
        face.SceneObject.Active = isFaceUp;
        animation.SceneObject.Transform.LocalScale = Vector3.One;
    }

    void ShowLight(int stage)
    {
        glow.Active = true;
        glow.Transform.LocalScale = new(lightScales[stage - 1]);
        UIHelper.SetImage(glow.Get<Image>("Light"), $"reveal/{Light}{stage}_light", asyncMode: false, useNaticeSize: true);
        UIHelper.SetImage(glow.Get<Image>("Rays"), $"reveal/{Light}{stage}_rays", asyncMode: false, useNaticeSize: true);
    }

    void After(float seconds, Action then)
    {
        NTimer.SafeDestroy(ref step);
        NTimer.CountDownNoPool(ref step, seconds / Speed, then);
    }
}
