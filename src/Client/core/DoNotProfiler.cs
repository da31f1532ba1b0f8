namespace Client.Core;

/// <summary>Marks a member that automatic profiling instrumentation must leave alone.</summary>
[AttributeUsage(AttributeTargets.Method | AttributeTargets.Property | AttributeTargets.Field)]
sealed class DoNotProfiler : Attribute;
