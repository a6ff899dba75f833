using Game.Fight.Skill;
using Game.Sprite.Fight;

namespace Game.Sprite;

/// <summary>
/// One of the player's soldiers. Fights on a tower, and waits to be merged on any other plot. Can't be hurt, but can be frozen.
/// </summary>
public sealed class TSoldier : TActor
{
    const float LeavingSeconds = .25f;

    Text? levelText;

    public new SpriteTowerFightComp FightComp => (SpriteTowerFightComp)base.FightComp;

    protected override float ModelScale
    {
        get
        {
            float scale = CH<CR8Soldier>.I(Data.SpriteId)?.InnerScale ?? 0;
            return scale > 0 ? scale : 1;
        }
    }

    public override void Reset(Vector3 pos)
    {
        base.Reset(pos);
        NewResetLevel(Data.Level);
    }

    /// <summary>Puts the soldier down at that position.</summary>
    public void ResetSelectInfo(Vector3 pos)
    {
        MoveComp.Warp(pos);
        LoadedModel.Alive?.Transform.ResetLocal();
        StateComp.Stand();
    }

    /// <summary>Replaces the soldier's skills with those that the barracks have unlocked by now.</summary>
    public void LearnSkills()
    {
        Data.SkillIdArr = LSkill.I.GetAllUnLockSkillByType(Data.SpriteSubType);
        FightComp.SkillData.InitSkillInfo();
    }

    /// <summary>Shrinks the soldier on that plot until it is gone.</summary>
    public void PlayDestoryAnim(MapLandInfo land)
    {
        ResetSelectInfo(land.GetLandPos());
        PlayMotion("solddier_destroy");
        sceneObject.After(LeavingSeconds, () =>
        {
            StopMotion();
            StateComp.Die(isKill: true);
        });
    }

    public void NewResetLevel(int level)
    {
        levelText = LoadedModel.Alive?.Find<Text>("Level/Text");
        levelText.Alive?.Value = $"{SkillUtils.CalcSkillUpSoldierLevelByType(Data.SpriteSubType, level)}";
        LoadedModel.Alive?.Find<Dizi.Game.Sprite.LevelStand>("Shadow")?.Show(level);
        RefreshComposeColor();
    }

    public void TextVisible(bool active) => LoadedModel.Alive?.FindChild("Level")?.Active = active;

    /// <summary>Shows the level in green if it is the highest that soldiers can be merged to for now.</summary>
    public void RefreshComposeColor() =>
        levelText.Alive?.Color = Data.Level < Fight.FightManager.I.ComposeLevel() ? Color.White : ColorConst.BUFF_POISON_SPRITE_COLOR;

    public override void OnFallen(bool isKill) => SpriteManager.I.SetIdleSprite(this);

    protected override SpriteFightComp NewFightComp() => new SpriteTowerFightComp(this);
}
