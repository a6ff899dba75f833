namespace GameEngine.Tests;

public sealed class PropertyTests
{
    [Fact]
    public void Only_a_real_change_of_the_current_value_calls_back()
    {
        List<(int Last, int Now)> changes = [];
        Property<int> level = null!;
        level = new(null, 1, "Level", 5, _ => changes.Add((level.getLast(), level.get())));

        level.set(5);
        level.set(7);
        level.set(9, isInit: true);
        level.set(3);
        level.setWrite(false);
        level.recover();
        level.setWrite(true);
        level.recover();

        Assert.Equal([(5, 7), (9, 3), (3, 9)], changes);
    }

    [Fact]
    public void Numbers_are_converted_to_the_type_of_the_property()
    {
        static T Written<T>(T start, params float[] numbers) where T : notnull
        {
            var attribute = new Attribute(null);
            var property = attribute.addProperty(5, "Any", start)!;
            attribute.setProperty(5, numbers.ToList());
            return property.get();
        }

        Assert.Equal(7, Written(1, 7.9f));
        Assert.Equal(uint.MaxValue, Written(0u, -1));
        Assert.Equal(44, Written<byte>(0, 300));
        Assert.True(Written(false, .5f));
        Assert.Equal("1.5", Written("", 1.5f));
        Assert.Equal(new Vector2(3, 4), Written(Vector2.Zero, 3, 4));
        Assert.Equal([1f, 2, 0], Written(new float[3], 1, 2));
    }

    [Fact]
    public void Invalid_calls_are_reported_and_change_nothing() => TestEngine.Run(() =>
    {
        var attribute = new Attribute(null);
        var level = attribute.addProperty(5, "Level", 1)!;

        Assert.Null(attribute.addProperty(5, "Again", 2));
        attribute.setProperty(5, "text");

        Assert.Equal(1, level.get());
        Assert.Collection(Stage.TakeErrors(),
            line => Assert.Contains("Again[5] already exists.", line),
            line => Assert.EndsWith(" Function: Attribute::setProperty", line));
    });

    [Fact]
    public void A_write_by_id_goes_through_the_set_hook() => TestEngine.Run(() =>
    {
        var attribute = TestEngine.NewPlayer().getAttribute()!;
        attribute.setMaxHP(100);

        attribute.setProperty(CharacterAttribute.ID_HP, new List<float> { 500 });

        Assert.Equal(100u, attribute.getHP());
    });
}
