using Client.Core;

namespace Client.Update;

/// <summary>Extracts the downloaded update archives.</summary>
public sealed class FileExtractState : UpdateState
{
    internal string[] extractList = [];
    DottedText tips = new("");
    bool mWorking;

    public override string StateName => "FileExtract";

    public override void OnStateEnter(StateMachineState state)
    {
        base.OnStateEnter(state);
        string text = Text("extracting_file", "正在解压文件");
        tips = new(text);
        View.ShowTips(text);
        mWorking = false;
    }

    public override void OnStateUpdate(StateMachineState state, float elapseTime)
    {
        if (!mWorking)
        {
            int visit = Visit;
            ZipLoader.Instance.UnzipFile(extractList, result => { if (visit == Visit) Finish(result); });
            mWorking = true;
        }
        if (tips.Next(elapseTime) is { } text) View.ShowTips(text);
    }

    static void Finish(ZipLoader.UnzipResult result)
    {
        if (result != ZipLoader.UnzipResult.Success)
        {
            Flow.ToUpdateError(LoadingError.LS_EXTRACT_ERROR);
            return;
        }
        JLog.Log("key->path>>>>> unzip file completed");
        View.SetProcess(1);
        Flow.ToUpdateFinish();
    }
}
