namespace Testing;

/// <summary>The damage numbers that rise above entities on the map.</summary>
public sealed class FloatingDamageTests
{
    static long City => LPlayer.I.MainCityID;

    static string[] Shown =>
    [
        .. UIFloatingDamages.Instance.sceneObject.AllBelow<Text>()
            .Where(text => text.SceneObject.IsActiveInScene)
            .Select(text => $"{text.SceneObject.Name} {text.Value}"),
    ];

    [Fact]
    public void Damage_numbers_rise_above_their_target_and_make_room_for_others() => Play.AtStage(9, game =>
    {
        game.GoToMap();
        game.Seconds(1);

        var layer = UIFloatingDamages.Instance;
        var home = RMapEntityManager.I.GetOwnerCity()!.Position;
        layer.ShowDamage(0, City, 0, DamageType.GeneralAtk);
        layer.ShowDamage(City, 1, 99, DamageType.GeneralAtk);
        Assert.Empty(Shown);

        layer.ShowDamage(0, City, 120, DamageType.SkillAtk);
        layer.ShowDamage(City, 1, 340, DamageType.SkillAtk, home + new Vector3(5, 0, 0));
        layer.ShowDamage(0, City, 56, DamageType.Cure, home + new Vector3(8, 0, 6));
        layer.ShowDamage(0, 1, 78, DamageType.GeneralAtk, home - new Vector3(5, 0, 0));
        game.Seconds(.4f);
        Tour.Add("map-numbers");
        Assert.Equal(
            [
                "lab_shouji <color=#ffbbc5>120</color>", "lab_jineng <color=#ffff00>340</color>", "lab_zhiliao <color=#8ef3af>56</color>",
                "lab_pugong 78",
            ],
            Shown);

        for (int i = 0; i < 30; i++) layer.ShowDamage(0, City, 1, DamageType.GeneralAtk);
        Assert.Equal(20, Shown.Length);
        game.Within(3, () => Shown is []);

        layer.ShowDamage(0, City, 7, DamageType.GeneralAtk);
        Assert.Single(Shown);
        game.Click("Menu/Train");
        game.Within(5, () => !layer.IsShow);
        layer.ShowDamage(0, City, 7, DamageType.GeneralAtk, home);
        Assert.Empty(Shown);
    }, window: true);
}
