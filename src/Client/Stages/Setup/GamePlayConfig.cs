namespace Dizi;

/// <summary>Where the battle field lies, and how the camera looks at it. Camera places count from the camera's rig.</summary>
public sealed class GamePlayConfig : DataAsset
{
    /// <summary>Leads from the field's own space to the world.</summary>
    public Matrix4x4 sceneMatrix = Matrix4x4.Identity;

    /// <summary>The camera's place during a fight, for ascending bands of stages.</summary>
    public LevelCameraData[] levelCameraDefaultDatas = [];

    public Vector3 cameraDefaultEuler = new(45, 45, 0);

    /// <summary>The view while the bag is open, of the whole board and of its inner part.</summary>
    public Vector3 cameraFormationPos = new(2.4f, 3, 7.81f), cameraFormationPos5X5 = new(6.48f, -1.19f, 7.81f);

    /// <inheritdoc cref="cameraFormationPos"/>
    public Vector3 cameraFormationEuler = new(85, 90, 0), cameraFormationEuler5X5 = new(90, 90, 0);

    /// <summary>Unused: a figure turns to the camera by itself.</summary>
    public Vector3 soldierFormationBagEuler = new(85, 90, 0);

    /// <summary>How far the camera may be dragged: left, forward, right, back.</summary>
    public Vector4 cameraDragScreenBorder = new(-8, 8, 10, -4);

    public Vector3 spawnFlagInitPos = new(4.5f, .55f, -3);
    public int soundPlayingMaxInstances = 2;

    /// <summary>The point of the world from which the battle area is measured.</summary>
    public Vector3 battleAreaPos = new(-4992, 0, -1398);

    /// <summary>The area's least and greatest x, and its least and greatest z, from <see cref="battleAreaPos"/>.</summary>
    public Vector4 battleAreaRange = new(-18, 18, -12, 12);

    public Rect BattleArea => new(
        battleAreaPos.X + battleAreaRange.X, battleAreaPos.Z + battleAreaRange.Z,
        battleAreaRange.Y - battleAreaRange.X, battleAreaRange.W - battleAreaRange.Z);

    /// <summary>What the file names is added to the list, so only an empty one is filled.</summary>
    protected override void OnLoaded()
    {
        if (levelCameraDefaultDatas is not []) return;

        levelCameraDefaultDatas =
        [
            new() { levelUpper = 20, pos = new(7.47f, -3, 1.6f) },
            new() { levelUpper = 30, pos = new(6.32f, -2, .6f) },
            new() { levelUpper = int.MaxValue, pos = new(6.32f, -1, .6f) },
        ];
    }
}

public sealed class LevelCameraData
{
    /// <summary>The first stage that is no longer in the band.</summary>
    public int levelUpper;

    public Vector3 pos;
}
