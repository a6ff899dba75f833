namespace Platform.Tests;

public sealed class EffectTests
{
    [Theory]
    [InlineData("emission off", 5, true)]
    [InlineData("stop", 5, true)]
    [InlineData("stop and clear", 0, false)]
    [InlineData("pause", 5, false)]
    [InlineData("pause the game", 5, true)]
    [InlineData("hide and show", 2, true)]
    public void Particle_controls_affect_an_effect_half_a_second_in(string deed, int alive, bool playing) => Stage.Run(() =>
    {
        var system = new SceneObject("sparks", new("effect")).Add<ParticleSystem>();
        system.Rate = 10.5f;
        system.Life = new(2);
        Stage.Pass(.5f);

        switch (deed)
        {
            case "emission off": system.Emitting = false; break;
            case "stop": system.Stop(); break;
            case "stop and clear": system.SceneObject.Parent!.Add<ParticleSystem>().Stop(clear: true); break;
            case "pause": system.Pause(); break;
            case "pause the game": Clock.Scale = 0; break;
            case "hide and show": (system.SceneObject.Active, system.SceneObject.Active) = (false, true); break;
        }

        Stage.Pass(.2f);
        Assert.Equal((alive, playing), (system.Count, system.IsPlaying));
    });

    [Fact]
    public void A_burst_ends_by_itself_respects_its_limit_and_uses_no_game_randomness() => Stage.Run(() =>
    {
        Dice.Seed(5);
        int expected = Dice.Between(0, 1000);
        Dice.Seed(5);
        var system = new SceneObject("burst").Add<ParticleSystem>();
        system.Burst = 30;
        system.MaxParticles = 20;
        system.Loop = false;

        Stage.Step(2);
        Assert.Equal(20, system.Count);

        Stage.Pass(1.1f);
        Assert.False(system.IsPlaying);
        Assert.Equal(expected, Dice.Between(0, 1000));
    });

    [Fact]
    public void Particles_in_a_window_scaled_to_zero_are_hidden() => Stage.Run(() =>
    {
        var screen = new SceneObject("screen");
        screen.Add<Canvas>().Mode = CanvasMode.Overlay;
        var window = new SceneObject("window", screen);
        var snow = new SceneObject("snow", window).Add<ParticleSystem>();
        snow.Burst = 3;
        Stage.Step(2);
        Assert.True(((IDrawable)snow).IsVisibleTo(null));

        window.Transform.LocalScale = new(1, 1, 0);

        Assert.False(((IDrawable)snow).IsVisibleTo(null));
    });

    [Fact]
    public void A_trail_is_as_long_as_its_lifetime_and_leaves_no_streak_after_clearing() => Stage.Run(() =>
    {
        var trail = new SceneObject("arrow").Add<TrailRenderer>();
        (trail.Lifetime, trail.Width) = (.21f, 0);
        for (int frame = 0; frame < 30; frame++)
        {
            trail.Transform.Move(Vector3.UnitX);
            Stage.Step();
        }

        Assert.Equal(7, trail.Bounds.Size.X);

        trail.Transform.Position = default;
        trail.Clear();
        Stage.Step();
        Assert.Equal(0, trail.Bounds.Size.X);
    });

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_ray_through_a_screen_point_hits_the_ground_shown_there(bool orthographic) => Stage.Run(() =>
    {
        var camera = new SceneObject("camera").Add<Camera>();
        camera.Orthographic = orthographic;
        camera.Transform.Position = new(3, 20, -15);
        camera.Transform.Euler = new(50, 10, 0);
        var point = new Vector3(7, 0, 2);
        var shown = camera.WorldToScreen(point);

        var ray = camera.RayAt(shown.XY);

        Assert.True(ray.Intersects(new(Vector3.UnitY, 0), out float distance));
        Assert.Equal(0, Vector3.Distance(point, ray.At(distance)), .001f);
        Assert.Equal(0, Vector3.Distance(point, camera.ScreenToWorld(shown)), .001f);
    });
}
