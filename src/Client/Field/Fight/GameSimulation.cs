using Game.Fight.Skill;
using Game.Sprite;

namespace Game.Level;

/// <summary>
/// For those who make skills: at the console's command "castskill 20610" a hero in the field uses that one, and again at each press of the
/// space bar. Lines show where its bullets fly and where it strikes.
/// </summary>
public sealed class GameSimulation : Component
{
    /// <summary>Seconds of a bullet's way that are shown; 0 shows all of it.</summary>
    public float bulletDebugTime = .5f;

    public int testSkillId;

    THero? caster;

    /// <summary>Lets the first hero in the field use that skill. Without a hero nothing happens.</summary>
    public static void Cast(int skillId)
    {
        if (GameLevelManager.I.Hero?.GetHeroList() is not [var hero, ..]) return;

        var simulation = hero.sceneObject.GetOrAdd<GameSimulation>();
        simulation.caster = hero;
        simulation.testSkillId = skillId;
        simulation.UseSkill(skillId);
    }

    public void UseSkill(int skillId)
    {
        if (caster is { } hero && CH<CR8Skill>.I(skillId) is { } skill)
            SkillUtils.NewSkillBullet(hero, skill, SkillUtils.GetTarget(hero));
    }

    protected override void OnUpdate()
    {
        // A blank that is typed into the console belongs to the next command.
        if (Input.Typed == " " && UIInput.Selected.Alive?.Find<InputField>() == null) UseSkill(testSkillId);
        BulletMgr.I.DrawWays(bulletDebugTime);
        HitBoxMgr.I.Draw();
    }
}
