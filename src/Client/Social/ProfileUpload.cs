namespace Plorn.ProfileUpload;

public enum FileUploadType { NoUpload, Upload }

/// <summary>Settings for cropping and scaling a picture.</summary>
public sealed class ProfileFileTailor
{
    /// <summary>Width and height in pixels.</summary>
    public int Width { get; set; } = 128;
}

public sealed class ProfileFileConfig
{
    public FileUploadType UploadType { get; set; } = FileUploadType.Upload;
    public string Mime { get; set; } = "image/jpeg";
    public ProfileFileTailor Tailor { get; set; } = new();
}

/// <summary>By default, pictures are uploaded without a content check.</summary>
public sealed class UserProfileConfig
{
    public FileCheckType CheckType { get; set; }
    public ProfileFileConfig FileConfig { get; set; } = new();
}
