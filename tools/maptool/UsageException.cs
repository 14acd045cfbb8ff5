namespace Streethaul.Tools;

/// <summary>The command line asks for something that does not exist; the message says what.</summary>
sealed class UsageException(string message) : Exception(message);
