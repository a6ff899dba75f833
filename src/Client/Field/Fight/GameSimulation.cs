using Game.Fight.Skill;
using Game.Sprite;

namespace Game.Level;

/// <summary>
/// Test tool for skills. The console command "castskill 20610" makes a hero in the field launch that skill's projectiles and hit boxes, and
/// the space bar repeats it. Lines show their paths and outlines.
/// </summary>
public sealed class GameSimulation : Component
{
    /// <summary>Flight time for which to draw the projectiles' paths, in seconds; 0 for the entire remaining flight.</summary>
    public float bulletDebugTime = .5f;

    public int testSkillId;

    THero? caster;

    /// <summary>Does nothing if there is no hero in the field.</summary>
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
        // A space typed into the console is part of a command.
        if (Input.Typed == " " && UIInput.Selected.Alive?.Find<InputField>() == null) UseSkill(testSkillId);
        BulletMgr.I.DrawPaths(bulletDebugTime);
        HitBoxMgr.I.Draw();
    }
}
