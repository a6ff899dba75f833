namespace Logic;

/// <summary>Thrown when all attempts to reach the entrance have failed.</summary>
public sealed class LoginTimeOutException(string message = "The server did not answer in time.") : Exception(message);
