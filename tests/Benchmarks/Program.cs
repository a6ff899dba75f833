using BenchmarkDotNet.Configs;
using BenchmarkDotNet.Diagnosers;
using BenchmarkDotNet.Jobs;
using BenchmarkDotNet.Running;
using BenchmarkDotNet.Toolchains.InProcess.NoEmit;

if (args is ["campaign", .. var campaignWords])
{
    Benchmarks.Campaigns.Run(campaignWords);
    return;
}

if (args is ["stage", .. var stageWords])
{
    Benchmarks.SingleStages.Run(stageWords);
    return;
}

if (args is ["rematch", .. var lostStages])
{
    Benchmarks.Rematches.Run(lostStages);
    return;
}

if (args is ["trials", var trials])
{
    Benchmarks.Trials.Run(trials);
    return;
}

if (args is ["first", .. var firstWords])
{
    int[] firstSeeds = [.. firstWords.Where(word => word != "keep").Select(int.Parse)];
    Benchmarks.FirstStages.Run(firstSeeds is [] ? [1, 2, 3, 4, 5, 6] : firstSeeds, keeps: firstWords.Contains("keep"));
    return;
}

if (args is ["start", .. var startNumbers])
{
    int[] numbers = [.. startNumbers.Select(int.Parse)];
    Benchmarks.HeadStarts.Run(
        seeds: numbers is [var seeds, ..] ? seeds : 10, numbers is [_, _, ..] ? numbers[1..] : [6, 12, 17, 22, 30, 33, 45, 60]);
    return;
}

if (args is ["arena", .. var arenaWords])
{
    Benchmarks.ArenaFights.Run(arenaWords);
    return;
}

if (args is ["purchases", .. var purchaseSeeds])
{
    Benchmarks.DayOfPurchases.Run(purchaseSeeds is [] ? [1, 2, 3] : [.. purchaseSeeds.Select(int.Parse)]);
    return;
}

if (args is ["field", .. var visits])
{
    Benchmarks.FieldVisits.Run(visits is [] ? 20 : int.Parse(visits[0]));
    return;
}

if (args is ["evening", .. var eveningWords])
{
    Benchmarks.Evenings.Run(eveningWords);
    return;
}

if (args is ["powers", .. var powerStages])
{
    Benchmarks.PowerSources.Run([.. powerStages.Select(int.Parse)]);
    return;
}

if (args is ["throne", .. var throneNumbers])
{
    int minute = 0;
    if (throneNumbers is ["from", var start, .. var others])
    {
        minute = int.Parse(start);
        throneNumbers = others;
    }

    int[] numbers = [.. throneNumbers.Select(int.Parse)];
    Benchmarks.ThroneBattles.Run(
        battles: numbers is [var battles, ..] ? battles : 100, numbers is [_, _, ..] ? numbers[1..] : [32, 40, 50, 60], minute);
    return;
}

if (args is ["day", .. var hours])
{
    Benchmarks.ServerDay.Run(hours is [] ? 24 : int.Parse(hours[0]));
    return;
}

if (args is ["kills", "server", var folder])
{
    Benchmarks.Kills.Serve(folder);
    return;
}

if (args is ["kills", .. var kills])
{
    Benchmarks.Kills.Run(kills is [] ? 50 : int.Parse(kills[0]));
    return;
}

if (args is ["pan"])
{
    Benchmarks.MapPanning.Run();
    return;
}

if (args is ["troops", .. var troops])
{
    Benchmarks.MapTroops.Run(troops is [] ? 60 : int.Parse(troops[0]));
    return;
}

if (args is ["shapes", .. var scenes])
{
    Benchmarks.ScreenShapes.Run(only: scenes.FirstOrDefault());
    return;
}

if (args is ["rates", .. var rateWords])
{
    Benchmarks.FrameRates.Run(seeds: rateWords is [] ? 100 : int.Parse(rateWords[0]));
    return;
}

if (args is ["duels"])
{
    Benchmarks.SoldierMatchups.Run();
    return;
}

if (args is ["merges"])
{
    Benchmarks.MergeComparison.Run();
    return;
}

if (args is ["heroes"])
{
    Benchmarks.HeroFrames.Run();
    return;
}

if (args is ["pages", .. var pageSize])
{
    Benchmarks.PageOpenings.Run(pageSize is [] ? 1920 : int.Parse(pageSize[0]), pageSize is [] ? 1080 : int.Parse(pageSize[1]));
    return;
}

if (args is ["overview"])
{
    Benchmarks.OverviewUpdates.Run();
    return;
}

if (args is ["map", "long"])
{
    Benchmarks.MapFlight.Wander();
    return;
}

if (args is ["map"])
{
    Benchmarks.MapFlight.Run();
    return;
}

// Runs in this process, which needs no second build and finds the content folder.
var config = DefaultConfig.Instance
    .AddJob(Job.ShortRun.WithToolchain(InProcessNoEmitToolchain.Instance))
    .AddDiagnoser(MemoryDiagnoser.Default)
    .WithArtifactsPath(Path.Combine(Testing.Repo.Artifacts, "benchmarks"));

BenchmarkSwitcher.FromAssembly(typeof(Program).Assembly).Run(args, config);
