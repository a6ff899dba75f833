namespace Plorn.ProfileUpload;

public enum FileUploadType { NoUpload, Upload }

/// <summary>How a picture is cut and made smaller.</summary>
public sealed class ProfileFileTailor
{
    /// <summary>In pixels, on both sides.</summary>
    public int Width { get; set; } = 128;
}

public sealed class ProfileFileConfig
{
    public FileUploadType UploadType { get; set; } = FileUploadType.Upload;
    public string Mime { get; set; } = "image/jpeg";
    public ProfileFileTailor Tailor { get; set; } = new();
}

/// <summary>Unless it says otherwise, the picture is uploaded unchecked.</summary>
public sealed class UserProfileConfig
{
    public FileCheckType CheckType { get; set; }
    public ProfileFileConfig FileConfig { get; set; } = new();
}
