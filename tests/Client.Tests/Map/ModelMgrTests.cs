namespace Client.Tests;

public sealed class ModelMgrTests
{
    const string File = "Assets/Res/Combat/Data/model_config.xml";

    [Fact]
    public void A_model_uses_the_settings_of_its_file_and_unknown_ones_use_the_default() => Stage.Run(() =>
    {
        AddedContent.Add(File, """
            <model_config default="archer">
              <model id="archer" name="archer1">
                <hit_time cast_hit="0.4"/> <scale battle_scale="1.5"/> <res high="archer_fine"/>
                <action_sound><cast sound_name="bow"/></action_sound> <atk_set remote_set="" close_set="cut"/>
              </model>
              <model id="rider" name="rider1" display_model="horse"><hit_time/> <scale/> <res/></model>
            </model_config>
            """);
        ModelMgr.Init();

        Assert.True(ModelMgr.GetMci("archer", out var archer));
        Assert.Equal(("archer1", 1.5f, 1, 1), (archer.DisplayModel, archer.BattleScale, archer.IntroScale, archer.InverseMBS));
        Assert.Equal(("archer_fine", "archer1", ""), (archer.GetModelResName(ModelQuality.High), archer.GetModelResName(ModelQuality.Low),
            archer.GetModelResName(0)));
        Assert.Equal((.4f, 0, 0), (ModelMgr.GetHitTime("archer", "cast_hit"), ModelMgr.GetHitTime("archer", "jump"),
            ModelMgr.GetHitTime("ghost", "cast_hit")));
        Assert.Equal(("bow", ""), (ModelMgr.GetActionSoundName("archer", "cast"), ModelMgr.GetActionSoundName("rider", "cast")));
        Assert.Equal(("cut", null), (ModelMgr.GetAttackSet("archer", "close_set"), ModelMgr.GetAttackSet("archer", "remote_set")));
        Assert.Equal(("rider1", "archer1"), (ModelMgr.GetModelName("rider"), ModelMgr.GetModelName("ghost")));

        AddedContent.Add(File, """<model_config default="rider"><model id="rider"><scale/> <res/></model></model_config>""");
        Assert.Contains("<hit_time>", Assert.Throws<InvalidDataException>(ModelMgr.ReloadModelConfig).Message);
        Assert.Equal(["archer", "rider"], ModelMgr.GetAllModelIDs());
    });
}
