/*
 * Turns the text of a shader file into settings and GLSL source. Parse makes one instance and Read
 * walks the lines: settings go through ReadSetting into the fields, code goes through AddCode into
 * the bodies of the current section. PassesFor then joins defines, included text, uniforms, shared
 * code and pass code into two sources per pass, so it needs a finished Parse. The line field is
 * the position that errors and #line directives refer to. Include adds to the list of files, in
 * PassesFor as well, so Files can grow until then.
 */
using System.Globalization;
using System.Numerics;
using System.Text;

namespace EbonEngine;

/// <summary>
/// The parser of the shader format (docs/shaders.md). An unindented line is a setting; indented lines are GLSL for the heading
/// above them (<c>both</c>, <c>vertex</c> or <c>fragment</c>). Everything before the first <c>pass</c> applies to all passes.
/// </summary>
sealed class ShaderText
{
    // The words for the values of a state: a word's index is its value.
    static readonly string[] factors = ["0", "1", "target", "source", "1-target", "source.a", "1-source", "target.a", "1-target.a", "saturate", "1-source.a"];
    static readonly string[] tests = ["off", "never", "less", "equal", "lessOrEqual", "greater", "notEqual", "greaterOrEqual", "always"];
    static readonly string[] actions = ["keep", "zero", "replace", "increase", "decrease", "invert", "increaseAndWrap", "decreaseAndWrap"];
    static readonly string[] sides = ["off", "front", "back"];
    static readonly string[] switches = ["off", "on"];
    static readonly string[] queues = ["background", "solid", "cutout", "transparent", "overlay"];
    /// <summary>
    /// Parallel to the queue words above: both arrays need the same order and length.
    /// </summary>
    static readonly int[] queueNumbers = [1000, 2000, 2450, 3000, 4000];

    readonly IReadOnlyDictionary<string, string> includes;
    readonly List<string> files;
    /// <summary>
    /// Maps each shader or variant name to its #define lines, ready to be put before the source.
    /// </summary>
    readonly Dictionary<string, string> variants = [];
    /// <summary>
    /// Declarations of all properties. PassesFor puts them into both stages of each pass, ahead of
    /// the shader's own code.
    /// </summary>
    readonly Body uniforms = new();
    /// <summary>
    /// The section in use until the first pass. Its state is copied when a pass begins, while its
    /// code is joined only in PassesFor.
    /// </summary>
    readonly Section shared = new("", ShaderPass.PlainState());
    readonly List<Section> passes = [];
    readonly List<string> names = [], keywords = [];
    readonly Dictionary<string, string> tags = [];
    /// <summary>
    /// Number of the line being read, counted from 1. Read has to advance it before anything that
    /// may throw or add code.
    /// </summary>
    int line;

    /// <summary>A pass, or what all passes share.</summary>
    sealed class Section(string name, StateValue[] state)
    {
        public readonly string Name = name;
        public readonly StateValue[] State = state;
        public readonly Body Vertex = new(), Fragment = new();
    }

    /// <summary>GLSL with #line directives, so that compiler errors point into the shader file.</summary>
    sealed class Body
    {
        readonly StringBuilder text = new();
        /// <summary>
        /// The line number the GLSL compiler will assume for the next line added. -1 equals no
        /// line, so the next Add writes a directive.
        /// </summary>
        int next = -1;

        public void Add(string content, int line)
        {
            if (line != next) text.Append(CultureInfo.InvariantCulture, $"#line {line} 0\n");
            text.Append(content).Append('\n');
            next = line + 1;
        }

        public void Include(string content)
        {
            text.Append(content);
            // The included text carries its own #line with another file number, so the next own
            // line has to switch back to file 0.
            next = -1;
        }

        public override string ToString() => text.ToString();
    }

    ShaderText(string file, IReadOnlyDictionary<string, string> includes)
    {
        files = [file];
        this.includes = includes;
    }

    public IReadOnlyList<string> Names => names;
    public IReadOnlyList<string> Keywords => keywords;
    public IReadOnlyList<string> Files => files;
    public IReadOnlyDictionary<string, string> Tags => tags;
    public PropertySet Defaults { get; } = new();
    public List<InstanceProperty> InstanceProperties { get; } = [];
    public int Queue { get; private set; } = 2000;
    public int Detail { get; private set; }
    public string? Fallback { get; private set; }

    /// <summary>
    /// Finds the names without parsing the rest, so text that Parse would reject for other reasons
    /// can still be listed.
    /// </summary>
    public static IReadOnlyList<string> NamesIn(string text)
    {
        var found = new List<string>();
        foreach (string line in text.Split('\n'))
            if (line.StartsWith("shader ", StringComparison.Ordinal) || line.StartsWith("variant ", StringComparison.Ordinal))
                found.Add(Words(line)[1]);
        return found;
    }

    public static ShaderText Parse(string text, string file, IReadOnlyDictionary<string, string> includes)
    {
        var shader = new ShaderText(file, includes);
        shader.Read(text);
        return shader;
    }

    /// <summary>The passes with the defines of one named variant.</summary>
    public ShaderPass[] PassesFor(string name)
    {
        // Names match exactly, case included.
        if (!variants.TryGetValue(name, out string? defines)) throw new FormatException($"{files[0]}: it describes no shader \"{name}\".");
        var made = new ShaderPass[passes.Count];
        for (int i = 0; i < made.Length; i++)
        {
            var pass = passes[i];
            // Kept apart from the full source so that the search below sees only the shader's own
            // vertex code, not vertex.glsl, which has these names itself.
            string vertex = $"{shared.Vertex}{pass.Vertex}";
            // The defines come first so that #ifdef in the included files and in the shader can
            // test them. Shared code precedes the pass's code, which can therefore call its
            // functions. The pass's state array is passed on for each variant without being cloned
            // here.
            made[i] = new(pass.Name, pass.State,
                $"{defines}#define VERTEX\n{Include("vertex.glsl")}{uniforms}{vertex}",
                $"{defines}#define FRAGMENT\n{Include("fragment.glsl")}{uniforms}{shared.Fragment}{pass.Fragment}")
            {
                // Only through these names of vertex.glsl can a shader use the instance matrix for more than positions.
                TransformsPositionsOnly = !vertex.Contains("inPlace") && !vertex.Contains("normalToWorld"),
            };
        }
        return made;
    }

    void Read(string text)
    {
        var section = shared;
        Body[]? bodies = null;
        foreach (string raw in text.Split('\n'))
        {
            // Counted before any line is skipped, so blank lines and comments keep the numbers
            // right.
            line++;
            // Also removes the carriage return of Windows line ends, which splitting at the
            // newline leaves behind.
            string content = raw.TrimEnd();
            if (content.Length == 0) continue;
            if (char.IsWhiteSpace(content[0]))
            {
                if (content.TrimStart().StartsWith("//", StringComparison.Ordinal)) continue;
                // Under "both" the line goes into two bodies, so an #include there is expanded
                // once for each stage.
                foreach (var body in bodies ?? throw Error("GLSL needs a heading: both, vertex or fragment")) AddCode(body, content);
                continue;
            }
            if (content.StartsWith("//", StringComparison.Ordinal)) continue;

            var words = Words(content);
            // The pass starts from a copy of the shared state as it is now; changing it later
            // touches neither the shared state nor other passes. From here on, state and code go
            // to this pass.
            if (words[0] == "pass") passes.Add(section = new Section(words.Count > 1 ? words[1] : "", [.. shared.State]));
            // Any word but the three headings resets this to null, so indented lines after a
            // setting or a pass line are an error until the next heading.
            bodies = words[0] switch
            {
                "both" => [section.Vertex, section.Fragment],
                "vertex" => [section.Vertex],
                "fragment" => [section.Fragment],
                _ => null,
            };
            if (bodies is null) ReadSetting(words, section);
        }
        line = 1;
        if (names.Count == 0) throw Error("the shader has no name");
        // Without a pass line there is one unnamed pass. Its bodies stay empty because PassesFor
        // adds the shared code anyway.
        if (passes.Count == 0) passes.Add(new Section("", shared.State));
    }

    void ReadSetting(List<string> words, Section section)
    {
        // Turns a missing word into an error with file and line instead of an index exception.
        // Words beyond those a setting asks for are ignored.
        string Word(int index) => index < words.Count ? words[index] : throw Error($"'{words[0]}' lacks a value");
        switch (words[0])
        {
            // Read has already made the section; the case only keeps the word from being reported
            // as unknown.
            case "pass": break;
            case "shader": AddName(Word(1), []); break;
            case "variant": AddName(Word(1), words.Skip(2)); break;
            // Queue, detail, tags, properties and keywords belong to the whole shader even when
            // they stand below a pass; only the state settings use the section.
            case "queue": Queue = QueueOf(words); break;
            case "detail": Detail = Number(Word(1)); break;
            case "fallback": Fallback = Word(1); break;
            case "tag": tags[Word(1)] = Word(2); break;
            case "property": AddProperty(Word(1), Word(2), words.Skip(3).ToArray()); break;
            case "own": AddInstanceProperty(Word(1), words.Skip(2).ToArray()); break;
            case "keyword":
                if (keywords.Count == 32) throw Error("a shader has at most 32 keywords");
                keywords.Add(Word(1));
                break;
            case "blend":
                // One pair serves colour and alpha; a second one is for alpha alone.
                Set(section, PassState.BlendSource, Word(1), factors);
                Set(section, PassState.BlendTarget, Word(2), factors);
                // "blend source.a 1-source.a" stores 5 and 10 for colour and for alpha. With a
                // third value the fourth is required, or Word throws.
                Set(section, PassState.AlphaSource, words.Count > 3 ? Word(3) : Word(1), factors);
                Set(section, PassState.AlphaTarget, words.Count > 3 ? Word(4) : Word(2), factors);
                break;
            case "depth": Set(section, PassState.DepthTest, Word(1), tests); break;
            case "depthWrite": Set(section, PassState.DepthWrite, Word(1), switches); break;
            case "cull": Set(section, PassState.Cull, Word(1), sides); break;
            case "mask": SetMask(section, Word(1)); break;
            case "stencil":
                // Takes pairs of part and value: "test equal pass replace" sets the test to 3 and
                // the pass action to 2. A part without a value is an error.
                for (int i = 1; i < words.Count; i += 2) SetStencil(section, words[i], Word(i + 1));
                break;
            default: throw Error($"'{words[0]}' is no setting of a shader");
        }
    }

    void AddName(string name, IEnumerable<string> defines)
    {
        names.Add(name);
        // The words FOG and LEVEL=2 become "#define FOG" and "#define LEVEL 2". A repeated name
        // replaces the earlier defines but is listed twice in names.
        variants[name] = string.Concat(defines.Select(word => $"#define {word.Replace('=', ' ')}\n"));
    }

    int QueueOf(List<string> words)
    {
        int number = 0;
        // Adds up all words, so "transparent -10" gives 2990. Without any word the result is 0.
        foreach (string word in words.Skip(1))
            number += Array.IndexOf(queues, word) is >= 0 and var named ? queueNumbers[named] : Number(word);
        return number;
    }

    void AddProperty(string name, string type, string[] values)
    {
        // The name is pasted into GLSL and has to be usable as part of an identifier there.
        if (!name.All(c => char.IsAsciiLetterOrDigit(c) || c == '_')) throw Error($"'{name}' is not a valid property name");
        PropertyId id = name;
        switch (type)
        {
            case "texture":
                Defaults.Set(id, values is [] or ["white"] ? Texture.White : values[0] switch
                {
                    "black" => Texture.Black,
                    "flat" => Texture.Flat,
                    "clear" => Texture.Clear,
                    _ => throw Error($"'{values[0]}' is not a default texture: white, black, flat or clear"),
                });
                // A texture also takes up the names with _place and _size, which another property
                // must not use.
                uniforms.Add($"uniform sampler2D {name}; uniform vec4 {name}_place, {name}_size;", line);
                break;
            case "matrix":
                Defaults.Set(id, Matrix4x4.Identity);
                uniforms.Add($"uniform mat4 {name};", line);
                break;
            case "float" or "color" or "vector":
                float[] numbers = Array.ConvertAll(values, Decimal);
                if (numbers.Length > 4) throw Error($"'{name}' has at most 4 numbers");
                // Fills missing numbers with 0, so even a float is stored as a vector, with its
                // value in X.
                Array.Resize(ref numbers, 4);
                // Tests the words given, as numbers now always has 4 entries. A colour is opaque
                // unless its alpha is written: "1 0.5" becomes (1, 0.5, 0, 1).
                if (type == "color" && values.Length < 4) numbers[3] = 1;
                Defaults.Set(id, new Vector4(numbers));
                uniforms.Add($"uniform {(type == "float" ? "float" : "vec4")} {name};", line);
                break;
            default: throw Error($"'{type}' is no type of a property: texture, color, vector, float or matrix");
        }
    }

    /// <summary>A per-instance property is read from the bone texture in instanced draws, and is a plain uniform otherwise.</summary>
    void AddInstanceProperty(string name, string[] values)
    {
        bool isMatrix = values is ["matrix"];
        // The first row after those of all earlier properties. Rows must agree with the number of
        // ownValue calls below, or neighbours would overlap.
        int first = InstanceProperties.Sum(static value => value.Rows);
        // All these lines are added with the same line number. It never equals the expected next
        // one, so each gets its own directive and errors point to the one setting.
        uniforms.Add("#ifdef OWN_VALUES", line);
        uniforms.Add(isMatrix
            ? $"#define {name} mat4(ownValue({first}), ownValue({first + 1}), ownValue({first + 2}), ownValue({first + 3}))"
            : $"#define {name} ownValue({first})", line);
        uniforms.Add("#else", line);
        // Called between #else and #endif so that the uniform it declares exists only when the
        // macro does not. It also sets the default value.
        AddProperty(name, isMatrix ? "matrix" : "vector", isMatrix ? [] : values);
        uniforms.Add("#endif", line);
        InstanceProperties.Add(new(name, isMatrix));
    }

    void SetMask(Section section, string word)
    {
        // Each letter adds its bit: "rgb" is 8 + 4 + 2 = 14, "rgba" is 15. Anything else, such as
        // a property in brackets, goes to Set, with no words to choose from.
        if (word is "none" || word.All("rgba".Contains))
            section.State[(int)PassState.ColorMask] = word is "none" ? 0 : word.Sum(c => c switch { 'r' => 8, 'g' => 4, 'b' => 2, _ => 1 });
        else Set(section, PassState.ColorMask, word, []);
    }

    void SetStencil(Section section, string part, string value)
    {
        // An empty list of words means that the part takes only a number or a property.
        var (state, words) = part switch
        {
            "reference" => (PassState.StencilReference, []),
            "test" => (PassState.StencilTest, tests),
            "pass" => (PassState.StencilPass, actions),
            "fail" => (PassState.StencilFail, actions),
            "depthFail" => (PassState.StencilDepthFail, actions),
            "read" => (PassState.StencilReadMask, []),
            "write" => (PassState.StencilWriteMask, Array.Empty<string>()),
            _ => throw Error($"'{part}' is not part of the stencil state"),
        };
        Set(section, state, value, words);
    }

    /// <summary>The value is one of the given words, a number, or a property name in brackets.</summary>
    void Set(Section section, PassState state, string value, string[] words)
    {
        // "[_Cull]" stores 0 with the property name _Cull. Otherwise words are tried first: among
        // the tests, "lessOrEqual" and "4" both give 4. Numbers are not checked against the range
        // of the state.
        if (value is ['[', .. var property, ']']) section.State[(int)state] = new(0, property);
        else section.State[(int)state] = Array.IndexOf(words, value) is >= 0 and var named ? named : Number(value);
    }

    /// <summary>Adds a line of GLSL, expanding #include.</summary>
    void AddCode(Body body, string content)
    {
        string code = content.TrimStart();
        // The 9 characters are "#include " with its space. The included text is inserted unread,
        // so an #include within it is not expanded here.
        if (code.StartsWith("#include ", StringComparison.Ordinal)) body.Include(Include(code[9..].Trim().Trim('"')));
        else body.Add(content, line);
    }

    string Include(string name)
    {
        if (!includes.TryGetValue(name, out string? text)) throw Error($"there is no '{name}' to include");
        // The position in files is the file number in #line, by which a compiler message can be
        // traced to its file. The shader is 0, the first include 1, and a file included again
        // keeps its number.
        int number = files.IndexOf(name);
        if (number < 0)
        {
            number = files.Count;
            files.Add(name);
        }
        return $"#line 1 {number}\n{text}\n";
    }

    /// <summary>
    /// The invariant culture makes a file read the same on every system. A word that none of the
    /// lists knows ends up here too, hence the message.
    /// </summary>
    int Number(string word) =>
        int.TryParse(word, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out int number) ? number : throw Error($"'{word}' is not known here");

    float Decimal(string word) =>
        float.TryParse(word, NumberStyles.Float, CultureInfo.InvariantCulture, out float number) ? number : throw Error($"'{word}' is not a number");

    /// <summary>
    /// Returns the exception instead of throwing it, so that callers can use it in throw
    /// expressions.
    /// </summary>
    FormatException Error(string message) => new($"{files[0]}({line}): {message}.");

    /// <summary>Splits at whitespace; a quoted string is one word.</summary>
    static List<string> Words(string line)
    {
        var words = new List<string>();
        // Splitting at the quotes puts quoted text at the odd positions: shader "My Shader" x
        // gives the parts 0 and 2 outside and 1 inside. Quoted parts are kept whole, even when
        // empty.
        foreach (var (part, quoted) in line.Split('"').Select((part, i) => (part, i % 2 == 1)))
        {
            if (quoted) words.Add(part);
            else words.AddRange(part.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries));
        }
        return words;
    }
}
