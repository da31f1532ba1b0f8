using EbonEngine;

namespace Client.Toolkit;

public partial class UITextList : ScriptBehaviour;
