using Game.Fight.Skill;
using Game.Sprite.Fight;

namespace Game.Sprite;

/// <summary>
/// A soldier of the player. On a tower it shoots; on any other land it waits to be merged. Nothing can hurt it, but ice can hold it.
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

    /// <summary>Puts it down where the player has let it go.</summary>
    public void ResetSelectInfo(Vector3 pos)
    {
        MoveComp.Warp(pos);
        LoadedModel.Alive?.Transform.ResetLocal();
        StateComp.Stand();
    }

    /// <summary>Called when its kind has learnt something new.</summary>
    public void LearnSkills()
    {
        Data.SkillIdArr = LSkill.I.GetAllUnLockSkillByType(Data.SpriteSubType);
        FightComp.SkillData.InitSkillInfo();
    }

    /// <summary>Shrinks away on that land.</summary>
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

    /// <summary>Colours the level green when nobody can be merged beyond it yet.</summary>
    public void RefreshComposeColor() =>
        levelText.Alive?.Color = Data.Level < Fight.FightManager.I.ComposeLevel() ? Color.White : ColorConst.BUFF_POISON_SPRITE_COLOR;

    public override void OnFallen(bool isKill) => SpriteManager.I.SetIdleSprite(this);

    protected override SpriteFightComp NewFightComp() => new SpriteTowerFightComp(this);
}
