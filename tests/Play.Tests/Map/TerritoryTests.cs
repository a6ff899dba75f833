using Skeln.Map;
using Skeln.TechArtTool;
using Land = Skeln.Map.Land;

namespace Testing;

/// <summary>How the land of alliances is drawn.</summary>
public sealed class TerritoryTests
{
    const int Fort = 105000, Flag = 75000;

    static MapLayerTerritory Land => TerritoryUtils.TerritoryLayer!;

    /// <summary>Alliances with overlapping land, a hole, touching corners, a flag that is cut off, and one that isn't built yet.</summary>
    static readonly (long Alliance, int X, int Z, int Width, long Built, int Type)[] claims =
    [
        (1, 0, 0, Fort, 10, 1), (1, 75, 30, Flag, 11, 2), (1, 75, -45, Flag, 12, 2), (1, 150, 0, Flag, 13, 2), (1, 0, 150, Flag, 14, 2),
        (2, -120, 15, Fort, 5, 1), (2, -60, 75, Flag, 15, 2), (2, -120, 105, Flag, 16, 2), (2, -195, 90, Flag, 17, 2),
        (2, -60, -60, Flag, 0, 2),
        (3, 90, 130, Fort, 20, 1), (3, 160, 75, Flag, 21, 2),
    ];

    static void Settle(WorldMap map)
    {
        // The land is calculated on another thread, which takes real time but no game time.
        while (!Land.IsUpToDate)
        {
            Land.WaitForCalculation();
            map.Game.Frames();
        }
    }

    static void Claim(int x, int z)
    {
        Land.SubmitGroup(1, Color.Parse("#52773F"));
        Land.SubmitGroup(2, Color.Parse("#CB3A2D"));
        Land.SubmitGroup(3, Color.Parse("#835A78"));
        foreach (var claim in claims)
        {
            Land.SubmitRect(claim.Alliance, x + claim.X, z + claim.Z, claim.Width, claim.Width, claim.Built, claim.Type == 1, isTemp: false,
                claim.Type);
        }
    }

    [Fact]
    public void Tour_of_the_borders_from_close_by_and_from_high_up() => WorldMap.Run(map =>
    {
        const int x = 3300, z = 3900;
        Claim(x, z);
        Settle(map);
        map.GoTo(x + 45, z - 50, 60);
        Tour.Add("land-1-near");
        map.GoTo(x, z + 30, 250);
        Tour.Add("land-2-middle");
        map.GoTo(x, z, 700);
        Tour.Add("land-3-far");

        Land.SettingUp(x + 40, z - 20, Flag, Flag, PlacedObject.Refused);
        map.GoTo(x, z + 30, 250);
        Tour.Add("land-4-planned");
    }, window: true);

    [Fact]
    public void A_screenshot_has_the_requested_size() => WorldMap.Run(map =>
    {
        map.GoTo(3300, 3900, 60);
        string file = Path.Combine(Folders.Data, "_Screenshots", "view.png");
        Assert.True(CameraViewScreenshot.SaveScreenshotToFile(MapMgr.MapCamera!, file, 400, 300, crop: true));

        var picture = Texture.Decode(File.ReadAllBytes(file))!;
        Assert.Equal((400, 300), (picture.Width, picture.Height));
        Assert.Null(MapMgr.MapCamera!.Target);
    }, window: true);

    [Fact]
    public void An_additional_claim_redraws_only_the_borders_it_moves() => WorldMap.Run(map =>
    {
        const int x = 3300, z = 3900;
        Claim(x, z);
        Settle(map);
        string[] before = [.. Land.Lines.Order()];
        var lines = Nodes();

        Land.SubmitRect(3, x + 90, z + 205, Flag, Flag, createTime: 30, isSrc: false, isTemp: false, type: 2);
        Settle(map);
        Assert.Equal(before, Land.Lines.Order());
        Assert.Single(lines.Except(Nodes()));

        Land.ClearAll();
        map.Game.Frames();
        Assert.Empty(Nodes());

        static SceneObject[] Nodes() => [.. MapMgr.MapRoot!.Child("MapLayer/LayerTerritory").Children];
    });
}
