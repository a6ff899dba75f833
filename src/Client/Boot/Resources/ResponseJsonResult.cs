/// <summary>The service platform's answer to the upload of a profile picture, one entry for each of its regions.</summary>
public sealed record ResponseJsonResult(ResponseJsonResultItem? cn, ResponseJsonResultItem? en);

public sealed record ResponseJsonResultItem(int code, string? visit_url);
