using System.Diagnostics;
using System.Globalization;
using LocalServer;
using Testing;

namespace Benchmarks;

/// <summary>
/// Repeatedly kills a server that moves gold from one player to another and counts each transfer in their alliance, in three separate
/// files, and checks that the files always agree:
/// <c>dotnet run -c Release --project tests/Benchmarks -- kills [TIMES]</c>.
/// </summary>
static class Kills
{
    const int Gold = 1_000_000, MaxLifetime = 400;

    public static void Run(int times)
    {
        using var data = new TempFolder();
        var options = new ServerOptions(data.Path, TestTables.Shipped());
        Prepare(options);

        string note = Path.Combine(data.Path, "saving");
        int between = 0;
        long steps = 0;
        for (int kill = 1; kill <= times; kill++)
        {
            using var server = Process.Start(
                new ProcessStartInfo(Environment.ProcessPath!, ["kills", "server", data.Path]) { RedirectStandardOutput = true })!;
            server.StandardOutput.ReadLine();
            Thread.Sleep(Random.Shared.Next(MaxLifetime));

            // The note only exists while the files are being replaced.
            SpinWait.SpinUntil(() => File.Exists(note), millisecondsTimeout: 1000);
            server.Kill();
            server.WaitForExit();
            if (File.Exists(note)) between++;

            var world = new LocalServer.World(options);
            var (giver, taker) = (world.Players[0], world.Players[1]);
            long given = Gold - giver.Assets.Gold;
            long taken = taker.Assets.Gold;
            long counted = world.Features.Get<AllianceBookFeature>().AllianceOf(giver.Id)!.LastCall;
            if (given != taken || given != counted || given < steps)
            {
                throw new InvalidOperationException(FormattableString.Invariant(
                    $"After kill {kill} {given} were given, {taken} taken and {counted} counted; {steps} had been saved before."));
            }

            steps = given;
        }

        Console.WriteLine(string.Create(CultureInfo.InvariantCulture,
            $"{times} kills in {steps} steps, {between} of them between two files: no save was incomplete."));
    }

    /// <summary>Runs until the process is killed.</summary>
    public static void Serve(string folder)
    {
        var world = new LocalServer.World(new ServerOptions(folder, TestTables.Shipped()));
        var (giver, taker) = (world.Players[0], world.Players[1]);
        var book = world.Features.Get<AllianceBookFeature>();
        Console.WriteLine("ready");
        while (true)
        {
            world.Post(() =>
            {
                giver.Assets[Cfg.AssetType.Vm, Cfg.CfgConst.GoldId]--;
                taker.Assets[Cfg.AssetType.Vm, Cfg.CfgConst.GoldId]++;
                book.OpenAllianceOf(giver.Id)!.LastCall++;
            });
            world.Step();
        }
    }

    static void Prepare(ServerOptions options)
    {
        var world = new LocalServer.World(options);
        foreach (string device in (string[])["giver", "taker"])
        {
            var player = world.FindPlayer(world.Accounts.AddCharacter(world.Accounts.Open(device, device), serverId: 1).PlayerId)!;
            player.Assets[Cfg.AssetType.Vm, Cfg.CfgConst.GoldId] = device == "giver" ? Gold : 0;
            player.Progress.Stage = 20;
            world.Features.Get<JoinFeature>().JoinAny(player, new());
        }

        world.Save();
    }
}
