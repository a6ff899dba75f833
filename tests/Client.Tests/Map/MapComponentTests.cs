using Skeln.TechArtTool;

namespace Client.Tests;

/// <summary>Components that the game's own map doesn't use yet, and the screenshots for map artists.</summary>
public sealed class MapComponentTests
{
    [Theory]
    [InlineData(50, 2)]
    [InlineData(150, 3)]
    [InlineData(250, 4)]
    public void An_offset_is_interpolated_by_the_height_of_the_camera(float height, float expected) => WindowStage.Run(_ =>
    {
        var offset = new SceneObject("Cloud").Add<LodOffset>();
        Assert.Equal(default, offset.CalculateOffset(height));

        offset.offsets = [new() { height = 100, offset = new(2, 0, 0) }, new() { height = 200, offset = new(4, 0, 0) }];
        Assert.Equal(new(expected, 0, 0), offset.CalculateOffset(height));
    });

    [Fact]
    public void A_renderer_changes_its_material_from_a_given_lod_on() => WindowStage.Run(_ =>
    {
        var near = new Material(Shader.Find("Effects/Blur")!);
        var far = new Material(near);
        var land = new SceneObject("Land").Add<LineRenderer>();
        land.Material = near;
        var change = land.SceneObject.Add<ChangeMaterialInLOD>();
        change.targetLOD = 3;
        change.targetRenderer = land;
        change.newMaterial = far;
        Stage.Step();

        List<Material?> shown = [];
        foreach (int lod in (int[])[2, 3, 10, 0])
        {
            change.OnLodChange(lod, 0);
            shown.Add(land.Material);
        }

        Assert.Equal([near, far, far, near], shown);
    });

    [Fact]
    public void Resizing_a_list_of_replacements_keeps_its_first_entries() => WindowStage.Run(_ =>
    {
        var list = new SceneObject("List").Add<Skeln.Map.ReplaceChildTemplate>();
        list.templateCount = 2;
        list.targetTemplates[0] = list.SceneObject;
        list.templateCount = 1;
        list.templateCount = 3;
        Assert.Equal([list.SceneObject, null, null], list.targetTemplates);
        Assert.Equal(3, list.sourceTemplates.Length);
    });

    [Fact]
    public void Only_the_empty_border_of_a_screenshot_is_cropped() => WindowStage.Run(_ =>
    {
        var picture = new Texture(6, 5);
        Assert.Null(CameraViewScreenshot.Crop(picture));

        byte[] rgba = new byte[4 * 6 * 5];
        rgba[4 * (1 * 6 + 2) + 3] = rgba[4 * (3 * 6 + 5) + 3] = 255;
        picture.SetPixels(rgba);
        var cropped = CameraViewScreenshot.Crop(picture)!;
        Assert.Equal((4, 3), (cropped.Width, cropped.Height));

        byte[] kept = new byte[4 * 4 * 3];
        cropped.GetPixels(kept);
        Assert.Equal((255, 255, 0), (kept[3], kept[^1], kept[7]));
    });
}
