namespace UI;

public sealed class UIEvoPreviewData : PopupData
{
    public required EvolutionData EvolutionData;
}

/// <summary>A soldier's look and strength at any level, compared with the level below. Begins with the next level.</summary>
[Popup("Skill/UIEvoPreview")]
public sealed class UIEvoPreview : HistoricPopup
{
    [PopupField("Root/Top/Paint")] Image picture;
    [PopupField("Root/Top/Text")] Text soldierName;
    [PopupField("Root/Top/Skin")] SceneObject newLook;
    [PopupField("Root/Top/Power/LeftText")] Text currentPower;
    [PopupField("Root/Top/Power/RightText")] Text nextPower;
    [PopupField("Root/Content")] EvoUpInfo comparison;
    [PopupField("Root/Arrow/LeftArrow")] SceneObject previousArrow;
    [PopupField("Root/Arrow/RightArrow")] SceneObject nextArrow;

    int level;

    public override bool PopBackEnabled => true;

    EvolutionData Kind => ((UIEvoPreviewData)Data!).EvolutionData;

    protected override void OnLoad()
    {
        previousArrow.OnEachClick(() => Show(level - 1));
        nextArrow.OnEachClick(() => Show(level + 1));
    }

    protected override void OnShown() => Show(Kind.EvoLevel);

    /// <param name="lower">The lower of the two levels.</param>
    void Show(int lower)
    {
        level = lower;
        if (Kind.GetPreMeta(level) is not { } row || Kind.GetPreMeta(level + 1) is not { } next)
        {
            Hide();
            return;
        }

        EvolutionUtils.ShowSoldier(picture, soldierName, next);
        newLook.Active = next.SoldierPhaseIcon != row.SoldierPhaseIcon;
        currentPower.Value = EvolutionUtils.Percent(Kind.PowerAt(level, 0));
        nextPower.Value = EvolutionUtils.Percent(Kind.PowerAt(level + 1, 0));
        comparison.InitData(row, next);
        previousArrow.Active = Kind.GetPreMeta(level - 1) != null;
        nextArrow.Active = Kind.GetPreMeta(level + 2) != null;
    }
}
