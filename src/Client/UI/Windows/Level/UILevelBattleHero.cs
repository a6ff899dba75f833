using Dizi.Game.Sprite;
using Guide;
using MainData = Game.Data.GameData;

namespace Dizi.UI;

/// <summary>A hero's button in a fight: health, the wait for the skill, and the click that casts it.</summary>
public sealed class UILevelBattleHero
{
    const float CastScale = 1.35f;

    readonly SceneObject _sceneObject;
    readonly Image _imageIcon, _imageQuality, _imageMask, _imageCurHp;
    readonly SceneObject _imageDead, _fxSkillReadyFire, _fxSkillReadyFrame;
    readonly Slider _sliderHp;
    TActor? _actor;
    bool _needGuideFirstHeroSkill, _needClearGuideFirstHeroSkill;

    public UILevelBattleHero(SceneObject node)
    {
        _sceneObject = node;
        (_imageIcon, _imageQuality, _imageMask) = (node.Get<Image>("Icon"), node.Get<Image>("Quality"), node.Get<Image>("Mask"));
        (_sliderHp, _imageCurHp) = (node.Get<Slider>("Hp/Slider"), node.Get<Image>("Hp/Slider/FillArea/Fill"));
        (_imageDead, _fxSkillReadyFire, _fxSkillReadyFrame) = (node.Child("Dead"), node.Child("UIHeroSkillReadyFxFire"), node.Child("UIHeroSkillReadyFxFrame"));
        _needGuideFirstHeroSkill = node.Name == "Hero1" && !GuideConfig.CheckGuideRecord(GuideConfig.LOCAL_SAVE_KEY_LEVEL_BATTLE_HERO_SKILL, out _);
        _imageIcon.SceneObject.OnClick(OnClick);
        Hide();
    }

    public bool IsShow => _sceneObject.Active;

    /// <summary>Gives the buttons the player's heroes in the order of the board, and hides the rest. False when none is shown.</summary>
    public static bool BindAll(IReadOnlyList<UILevelBattleHero> buttons)
    {
        var cells = Game.Data.GameData.FormationData.GetHeroArmyListFormation();
        foreach (var (index, button) in buttons.Index()) button.SetData(cells.ElementAtOrDefault(index)?.GetMatrixActors().FirstOrDefault());
        return buttons.Any(button => button.IsShow);
    }

    /// <summary>A unit without a hero's skill hides the button.</summary>
    public void SetData(TActor? unit)
    {
        Hide();
        if (unit?.Data.heroSkill is not { } skill || MainData.I.HeroData.GetHeroById(skill.HeroID) is not { HeroCfg: { } row } hero) return;

        _actor = unit;
        _sceneObject.Active = true;
        UIHelper.SetImage(_imageIcon, row.Icon1, "NewItem");
        UIHelper.SetQualityPaper(_imageQuality, hero.Quality);
        UpdateHp(1);
        SetActiveSkillReady(false);
    }

    public void Hide() => (_actor, _sceneObject.Active) = (null, false);

    public void Update()
    {
        if (_actor?.Data is not { heroSkill: { } skill } data) return;

        UpdateHp(Math.Max(0, data.HpRatio));
        if (data.HpRatio > 0) UpdateCD(skill);
    }

    void UpdateHp(float ratio)
    {
        bool isDead = ratio <= 0;
        _sliderHp.Value = ratio;
        _imageCurHp.Enabled = _imageMask.SceneObject.Active = !isDead;
        _imageIcon.Grey = _imageQuality.Grey = _imageDead.Active = isDead;
        if (isDead) SetActiveSkillReady(false);
    }

    void UpdateCD(SpriteHeroSkillData skill)
    {
        if (skill.IsReadyAttack())
        {
            _imageMask.Fill = 1;
            return;
        }

        var (start, wait) = skill.GetSkillTime();
        float elapsed = Math.Max(0, Clock.Time - start);
        _imageMask.Fill = 1 - elapsed / wait;
        SetActiveSkillReady(_imageMask.Fill <= 0 && !skill.InActionTime());
        if (!_needGuideFirstHeroSkill || elapsed <= wait) return;

        _needGuideFirstHeroSkill = false;
        _needClearGuideFirstHeroSkill = WndMgr.Get<UILevel>() is { Showed: true } screen && screen.TryTriggerGuideFirstLevelBattleHeroSkill();
    }

    void SetActiveSkillReady(bool isReady) => _fxSkillReadyFire.Active = _fxSkillReadyFrame.Active = isReady;

    void OnClick()
    {
        if (_actor?.Data is not { IsDie: false, heroSkill: { } skill } || !skill.ReadyAttack())
        {
            BoardFeedback.Refuse(_sceneObject.Transform);
            return;
        }

        BoardFeedback.Pop(_imageQuality.Transform, CastScale);
        SetActiveSkillReady(false);
        _imageMask.Fill = 1;
        if (_needClearGuideFirstHeroSkill) WndMgr.Get<UILevel>()?.ClearGuideHeroSkillTimer();
        _needClearGuideFirstHeroSkill = false;
    }
}
