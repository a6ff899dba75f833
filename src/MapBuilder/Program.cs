using System.Text;
using System.Xml;
using Cfg.H;
using MapBuilder;
using Skeln.Map;

// Run by this project's own build.
if (args is not [var folder])
{
    Console.Error.WriteLine("Specify the folder with land.png and world.txt.");
    return 2;
}

try
{
    var plan = new WorldPlan(Encoding.UTF8.GetString(File.ReadAllBytes(Path.Combine(folder, WorldPlan.FileName))));

    // The game creates the land from these two files at runtime. Do the same here, so that errors are found during the build.
    var land = new LandSource(plan, File.ReadAllBytes(Path.Combine(folder, WorldPlan.LandFile)));
    land.Near();
    land.Parchment();

    var lines = new LandLines(plan, land);
    var world = new World(plan, land, lines);
    Write(Path.GetFileName(FreeGround.Path), world.FreeGround());
    Write(MapCoreDef.MAP_LOD_DATA_FILE_NAME, world.FarGround());
    Write(MapCoreDef.MAP_OPTIMIZED_FRONT_TILE_DATA_FILE_PATH_NAME, world.Scenery(templates: Path.Combine(folder, "../land")));
    Write(MapCoreDef.MAP_NAV_MESH_DATA_FILE_NAME, WalkableGround.Build(plan, land, margin: 0, lines.Rivers).Save());
    Write(MapCoreDef.MAP_SPLINE_FILE_NAME, world.Roads());
    Write(MapCoreDef.MAP_DETAIL_OBJECT_SPRITES_FILE_NAME, World.GrassSprites().Save());
    Write(MapCoreDef.MAP_DETAIL_OBJECT_SPAWN_POINT_FILE_NAME, Grass.SpawnPoints(plan, land).Save());

    // Write the new files before deleting the old ones, since a running game may be reading them.
    string linesFolder = Path.Combine(folder, "Lines");
    var templates = world.LineTemplates()
        .ToDictionary(line => Path.Combine(linesFolder, Path.ChangeExtension(Path.GetFileName(line.Path), "xml")), line => line.Text);
    foreach (var (path, text) in templates) SafeFile.Write(path, text);
    foreach (string old in Directory.GetFiles(linesFolder).Except(templates.Keys)) File.Delete(old);

    // Must be written last, because the build uses its date to check whether everything is up to date.
    Write(MapCoreDef.MAP_DATA_FILE_NAME, world.Map());
    return 0;
}
catch (Exception mistake) when (mistake is IOException or InvalidDataException or FormatException or XmlException)
{
    // Use the format for build errors.
    Console.Error.WriteLine($"{folder}: error MAP1: {mistake.Message}");
    return 1;
}

void Write(string name, byte[] content) => SafeFile.Write(Path.Combine(folder, name), content);
