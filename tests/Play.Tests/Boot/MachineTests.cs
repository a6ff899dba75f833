using System.Net;
using System.Net.Sockets;

namespace Testing;

/// <summary>Unusual settings of the machine that the game runs on.</summary>
public sealed class MachineTests
{
    [Theory]
    [InlineData("http_proxy")]
    [InlineData("ALL_PROXY")]
    public void Local_connections_bypass_a_proxy(string variable) => Play.BeforeStart(game =>
    {
        using var proxy = new TcpListener(IPAddress.Loopback, 0);
        proxy.Start();
        using var child = Start(game, $"export {variable}=http://{proxy.LocalEndpoint}");

        game.Until(() => game.Recorder.All<LoginAck>() is not [] || proxy.Pending() || child.HasEnded);

        Assert.False(proxy.Pending());
        Assert.Single(game.Recorder.All<LoginAck>());
        Assert.DoesNotContain(new Uri(game.Server.Addresses.Web).AbsolutePath, child.Output);
    });

    [Theory]
    [InlineData("export DISPLAY=:4711")]
    [InlineData("unset DISPLAY")]
    [InlineData("export MESA_GL_VERSION_OVERRIDE=2.1")]
    public void Without_a_usable_screen_the_program_explains_what_it_needs(string shell) => Play.BeforeStart(game =>
    {
        using var child = Start(game, shell);

        game.Until(() => child.HasEnded);

        Assert.StartsWith("The game needs OpenGL 3.3.", Assert.Single(child.ErrorOutput.Trim().Split('\n')));
    });

    [Fact]
    public void A_missing_library_is_named_when_the_program_ends() => Play.BeforeStart(game =>
    {
        string broken = Directory.CreateDirectory(Path.Combine(Folders.Data, "libraries")).FullName;
        File.WriteAllText(Path.Combine(broken, "libfontconfig.so.1"), "");
        using var child = Start(game, $"export LD_LIBRARY_PATH={broken}");

        game.Until(() => child.HasEnded);

        string end = child.ErrorOutput[child.ErrorOutput.IndexOf("This system lacks a library", StringComparison.Ordinal)..];
        Assert.Contains("libfontconfig.so.1", end);
        Assert.DoesNotContain("Unhandled exception", end);
    });

    [Fact]
    public void Without_a_sound_card_the_sound_library_prints_no_errors() => Play.BeforeStart(game =>
    {
        using var child = Start(game, "export ALSA_CONFIG_PATH=/dev/null");

        game.Until(() => game.Recorder.All<LoginAck>() is not [] || child.HasEnded);

        Assert.DoesNotContain("ALSA", child.Output);
    });

    [Fact]
    public void A_server_that_cannot_start_is_reported_in_one_line() => Play.BeforeStart(game =>
    {
        Directory.CreateDirectory(Path.Combine(Folders.Data, "child", "server", "running.lock"));
        using var child = ChildGame.Alone(Path.Combine(Folders.Data, "child"));

        game.Until(() => child.HasEnded);

        Assert.StartsWith("The game can't start its local server.", child.Output.Trim().Split('\n')[^1]);
    });

    static ChildGame Start(PlayDriver game, string shell) => new(game, Path.Combine(Folders.Data, "child"), shell);
}
