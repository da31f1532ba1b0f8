using System.Text;
using Microsoft.CodeAnalysis;
using Scripting.Generator;

namespace ApiList;

/// <summary>
/// Writes the classes, functions and variables that scripts can use as Lua definitions with the annotations that editors read.
/// Everything is sorted by name, so that a change of one member changes its own lines only.
/// </summary>
sealed class ScriptApi
{
    readonly StringBuilder text = new();
    readonly TypeNames names = new();
    /// <summary>The classes by the path that scripts write; without one a class has only objects.</summary>
    readonly SortedDictionary<string, INamedTypeSymbol> listed = new(StringComparer.Ordinal), unlisted = new(StringComparer.Ordinal);
    readonly SortedDictionary<string, string> aliases = new(StringComparer.Ordinal);

    /// <param name="root">The repository's folder.</param>
    public static string Write(string root)
    {
        var api = new ScriptApi();
        foreach (var found in new Sources(root).Tables.SelectMany(static table => table.Classes())) api.Add(found);
        api.WriteAll();
        return api.text.ToString();
    }

    void Add((string Module, string Name, INamedTypeSymbol? Type) found)
    {
        string prefix = found.Module == "" ? "" : found.Module + ".";
        if (found.Type is null)
        {
            // An alias, with the name "Alias=Class".
            string[] sides = found.Name.Split('=');
            aliases.Add(prefix + sides[0], prefix + sides[1]);
        }
        else if (names.Add(found.Type))
        {
            if (found.Name == "") unlisted.Add(names[found.Type], found.Type);
            else listed.Add(prefix + found.Name, found.Type);
        }
    }

    void WriteAll()
    {
        using (var values = new StreamReader(typeof(ScriptApi).Assembly.GetManifestResourceStream("values.lua")!)) text.Append(values.ReadToEnd());
        var modules = listed.Keys.Where(static path => path.Contains('.')).Select(static path => path[..path.LastIndexOf('.')]);
        text.Append('\n');
        foreach (string module in modules.Distinct().Where(module => !listed.ContainsKey(module))) text.Append($"{module} = {{}}\n");

        foreach (var (path, type) in listed) WriteClass(path, type);
        foreach (var (alias, path) in aliases) text.Append($"\n{alias} = {path}\n");

        text.Append("\n-- Classes without a name in Lua: scripts only meet their objects.\n");
        foreach (var (name, type) in unlisted)
        {
            text.Append("\ndo");
            WriteClass("class", type);
            text.Append("end\n");
        }

        text.Append("\n-- Enumerations: scripts write and read the numbers. The names are only told here, so UIDragDropItem.Restriction.Horizontal is an error.\n");
        foreach (var (name, type) in names.Enumerations) WriteEnumeration(name, type);
    }

    void WriteClass(string path, INamedTypeSymbol type)
    {
        text.Append('\n');
        WriteText(new Comment(type).Summary);
        text.Append($"---@class {names[type]} : {(names.Knows(type.BaseType) ? names[type.BaseType!] : "Object")}\n");
        if (Members.Indexer(type) is { } indexer) text.Append($"---@field [integer] {names.Result(indexer.Type)}\n");
        foreach (var variable in Members.Variables(type).OrderBy(static v => v.Member.Name, StringComparer.Ordinal)) WriteVariable(variable);
        text.Append($"{(path == "class" ? "local " : "")}{path} = {{}}\n");
        foreach (var callback in Members.Callbacks(type).OrderBy(static c => c.Name, StringComparer.Ordinal))
            text.Append($"\n---@param call {names.Function(callback.DelegateInvokeMethod!)}\n---@return function\nfunction {path}.{callback.Name}(call) end\n");
        bool isMadeByScripts = path != "class" && !IsManager(type);
        foreach (var (name, overloads) in Members.Functions(type).OrderBy(static f => f.Name, StringComparer.Ordinal))
            if (isMadeByScripts || name is not ("New" or "CreateInstance" or "DestroyInstance")) WriteFunction(path, type, name, overloads);
    }

    static bool IsManager(INamedTypeSymbol? type)
    {
        for (; type is not null; type = type.BaseType)
            if (!type.GetMembers("GetInstance").IsEmpty) return true;
        return false;
    }

    void WriteText(string line)
    {
        // Four dashes would begin an ordinary comment, and "---1" loses its sign.
        if (line != "") text.Append(line.StartsWith('-') ? "--- " : "---").Append(line).Append('\n');
    }

    void WriteVariable(Variable variable)
    {
        string kind = variable.IsConstant ? "integer" : names.Result(variable.Type);
        bool isFilledElsewhere = variable.CanWrite && HoldsUnlistedObjects(variable.Type);
        bool canWrite = variable.CanWrite && names.CanBeGiven(variable.Type) && !isFilledElsewhere;
        string given = canWrite ? names.Argument(variable.Type) : kind;
        if (variable.CanRead && given != kind) given = $"{kind}|{given}";
        string note = variable.IsConstant ? "Constant." : isFilledElsewhere ? "Scripts cannot make its elements." : !canWrite ? "Read-only." : !variable.CanRead ? "Write-only." : "";
        if (variable.Member.IsStatic && !variable.IsConstant) note = "Static. " + note;
        text.Append($"---@field {variable.Member.Name} {given} {note} {new Comment(variable.Member).Summary}".Replace("  ", " ").TrimEnd()).Append('\n');
    }

    /// <summary>An array or list for layouts and effects to fill, since its elements' class has no constructor for scripts.</summary>
    bool HoldsUnlistedObjects(ITypeSymbol type) =>
        ((type as IArrayTypeSymbol)?.ElementType ?? (type as INamedTypeSymbol)?.TypeArguments.FirstOrDefault()) is INamedTypeSymbol element
        && unlisted.ContainsValue(element);

    /// <summary>Overloads with texts are functions of their own, which editors join. Those without follow each other in the short form.</summary>
    void WriteFunction(string path, INamedTypeSymbol type, string name, List<Overload> overloads)
    {
        // An overload that takes a class's name comes first, because the short form cannot say that it returns that class.
        var signatures = overloads.Where(overload => overload.IsRaw || overload.Method.Parameters.All(p => names.CanBeGiven(p.Type)))
            .Select(overload => new Signature(overload, type, names)).OrderByDescending(static s => s.ReturnsNamedClass).ToList();
        for (int i = 0; i < signatures.Count;)
        {
            var signature = signatures[i++];
            text.Append('\n');
            WriteText(signature.Summary);
            while (!signature.HasText && i < signatures.Count && !signatures[i].HasText) text.Append($"---@overload {signatures[i++].AsType}\n");
            foreach (string line in signature.Annotations) text.Append($"---{line}\n");
            text.Append($"function {path}{(signature.OnObject ? ":" : ".")}{name}({string.Join(", ", signature.Parameters.Select(static p => p.Name.TrimEnd('?')))}) end\n");
        }
    }

    void WriteEnumeration(string name, INamedTypeSymbol type)
    {
        text.Append('\n');
        WriteText(new Comment(type).Summary);
        text.Append($"---@alias {name} integer\n");
        foreach (var value in type.GetMembers().OfType<IFieldSymbol>().Where(static f => f.HasConstantValue))
            text.Append($"---| {value.ConstantValue} # {value.Name}\n");
    }
}
