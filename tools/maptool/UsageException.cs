namespace Streethaul.Tools;

/// <summary>The arguments on the command line are wrong. The message tells what is expected.</summary>
sealed class UsageException(string message) : Exception(message);
