using Dizi.Game.Comp;
using Dizi.Game.Sprite;
using Dizi.Game.Sprite.Skill;

namespace Dizi.Tests;

/// <summary>The battle logs every fault that it finds in a row, and a logged error fails these tests.</summary>
public class BattleContentTests
{
    [Fact]
    public void Every_shipped_army_row_has_its_models_and_skills() => Battlefield.Run(field =>
    {
        foreach (var row in TableSet.Current.All<CArmy>())
        {
            foreach (string model in new[] { row.SelfTemplate, row.OtherPlayerTemplate, row.EnemyTemplate })
                Assert.True(Content.Load<SceneObject>(model)?.Find<AutoAnimator>("Anim") != null, $"Army {row.Id}: {model} isn't a model.");

            var unit = row.HeroSkill > 0 ? field.Place<THero>(SpriteCampEnum.CAMP_SELF, row.Id, 0) : field.Own(row.Id, 0);
            Assert.True(row.Common > 0 && unit.EffectComp.GetSkillActionMgr(row.Common) != null, $"Army {row.Id} can't attack.");
            field.EndFight();
        }
    });

    [Fact]
    public void Every_shipped_skill_has_a_box_for_each_release_and_all_its_effects() => Battlefield.Run(field =>
    {
        var tables = TableSet.Current;
        var caster = field.Own(Rows.Shield, 0);
        foreach (var row in tables.All<CArmySkill>())
        {
            if (SpriteSkillUtils.GetSkillInfoMgr(caster, row.Id)?.nonBulletSkillInfo is { } direct)
                Assert.True(direct.effectBoxList.Count >= row.RealseTime.Count, $"Skill {row.Id} has too few boxes.");
        }

        string[] effects =
        [
            .. tables.All<CBullet>().Select(row => row.BulletEffect),
            .. tables.All<CArmyBuff>().Select(row => row.BuffEffect),
            .. tables.All<CArmySkillEffectBox>().SelectMany(row => new[] { row.BoxEffect, row.HitEffect }),
        ];
        Assert.All(effects.Where(path => !Logic.Common.IsEmptyConfig(path)), path => Assert.NotNull(SpriteEffectMgr.LoadEffect(path)));
    });

    [Fact]
    public void Every_stage_has_its_road_and_every_land_the_pictures_of_both_battle_fields() => Battlefield.Run(_ =>
    {
        string[] shown =
        [
            .. new[] { "Scenes/Battle_Scene_02", "Scenes/Field" }
                .Select(scene => Content.Load<SceneObject>(scene)!.AllBelow<LevelDecSpriteGroup>(inactive: true).Single().Land)
                .SelectMany(land => land.AllBelow<SpriteRenderer>(inactive: true)).Select(sprite => sprite.Picture!.Name).Distinct()
                .Where(name => HasPicture(1, name)),
        ];
        int[] roads = [.. TableSet.Current.All<CLevel>().Select(stage => stage.MapShow).Distinct()];
        var chosen = TableSet.Current.All<CR8Sence>().Select(skin => skin.Group).Where(land => land > 0);

        Assert.Contains("backdrop", shown);
        Assert.Equal(12, roads.Length);
        Assert.All(roads, road => Assert.True(Content.Exists(ResourceDict.UIWndQ5R8($"GameChapter/Chapter{road}")), $"road {road}"));
        Assert.All(roads.Concat(chosen), land => Assert.Empty(shown.Where(name => !HasPicture(land, name))));

        static bool HasPicture(int land, string name) => Content.Load<PictureAtlas>($"Art/land/{land}")?.Find(name) != null;
    });
}
