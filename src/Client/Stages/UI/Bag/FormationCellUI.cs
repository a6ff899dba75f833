namespace Dizi.UI;

/// <summary>
/// The label of a cell on the board: the soldier's name and stars, and arrows while a matching soldier is held above the cell.
/// </summary>
public sealed class FormationCellUI(SceneObject label)
{
    const float BobHeight = 10;

    /// <summary>Distance of the label's origin below the soldier's position, for a screen height of 1920.</summary>
    const float FeetOffset = 116;

    readonly SceneObject nameObj = label.Child("nameBg");
    readonly Text nameText = label.Get<Text>("nameBg/text");
    readonly CompSoldierStar star = new(label);
    readonly SceneObject[] marks = [label.Child("Star1/lvUp"), label.Child("Star2/lvUp"), label.Child("Star3/lvUp")];

    public TBaseArmyFormation? Army { get; private set; }

    public bool IsActive => label.Active;

    public void Show() => label.Active = true;

    public void Hide()
    {
        StopTweenLevelUp();
        label.Active = false;
    }

    /// <summary>
    /// Fills the label, and places it at the soldier's feet, in front of all other labels. Above the soldier, it would hide the units
    /// behind.
    /// </summary>
    /// <param name="idleFocus">Whether to show only the stars, without the name.</param>
    public void Link(TBaseArmyFormation? army, bool idleFocus)
    {
        if (army == null) return;

        Army = army;
        label.SiblingIndex = int.MaxValue;
        if (label.Find<UpdateUIPosFollowObject>() is { } follower)
        {
            follower.SetCamera(GameInstance.MainCamera);
            follower.SetFollowObj(army.formationSceneObject);
            follower.SetOffset(new(0, -FeetOffset, 0));
        }

        if (army.IsHero)
            ShowHero(army.id);
        else
            UpdateArmyInfo(army.armyId, idleFocus);
    }

    public void Unlink()
    {
        Army = null;
        Hide();
    }

    public void UpdateArmyInfo(int armyId, bool idleFocus)
    {
        if (CH<CArmy>.I(armyId) is not { } row) return;

        nameText.Value = LocalizationMgr.Get(row.Name);
        nameObj.Active = !idleFocus;
        star.SetLv(row.Quality);
        StopTweenLevelUp();
    }

    public void StartTweenLevelUp()
    {
        StopTweenLevelUp();
        foreach (var mark in marks)
        {
            var arrow = mark.Child("lvUp").RectTransform;
            mark.Active = true;
            arrow.AnchoredPosition = default;
            Tween.MoveAnchored(arrow, new(0, BobHeight), 1).Repeat(back: true);
        }
    }

    public void StopTweenLevelUp()
    {
        foreach (var mark in marks)
        {
            Tween.KillAll(mark.Child("lvUp").Transform);
            mark.Active = false;
        }
    }

    public FormationCellUI Clone() => new(label.Clone(label.Parent));

    void ShowHero(long heroId)
    {
        nameText.Value = HeroGameData.I.GetHeroById(heroId)?.Name ?? "";
        nameObj.Active = false;
        star.SetActive(false);
    }
}
