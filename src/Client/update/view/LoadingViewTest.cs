/*
 * Steps through the loading view as a coroutine, with pauses long enough to see each element and a
 * caption that names the current step. It drives the shared UILoadPanel instance, so it opens and
 * closes the same view that the client uses.
 */
using Client.Toolkit;
using EbonEngine;

namespace Client.Update;

/// <summary>A self-test for authors of a loading view: shows each of its elements in turn.</summary>
static class LoadingViewTest
{
    public static IEnumerator<Wait?> Run(GameObject root)
    {
        var view = UILoadPanel.Instance;
        // The caption has its own panel, so it stays visible while the view is closed.
        var panel = UIPanel.Create(root);
        panel.depth = 81000;
        var label = UILabel.Create(panel.GameObject, "开始测试加载面板", 32);
        label.Transform.LocalPosition = new(0, 400, 0);
        yield return null;

        view.OpenView();
        view.ShowLoadCircle(true);
        yield return Wait.Seconds(2);

        label.text = "开始测试强更";
        view.ShowLoadCircle(false);
        view.popUpdateAlertView(true);
        yield return Wait.Seconds(2);

        // OpenView refuses an open view, so it is closed before being opened again below.
        view.Destroy();
        label.text = "开始更新提示";
        yield return Wait.Seconds(1);

        view.OpenView();
        bool answered = false;
        // The size is in bytes, about 98.9 MiB. The answer arrives through UpdateRes.Confirm, and
        // the loop below waits a frame at a time until then, without a time limit.
        view.ShowConfirmUpdateButton(true, 103707648, agreed =>
        {
            answered = true;
            label.text = agreed ? "确定被点击" : "取消被点击";
        });
        while (!answered) yield return null;
        yield return Wait.Seconds(2);

        label.text = "开始测试下载";
        var line = DownloadLine.Read(view);
        view.ShowTopTips(line.Title);
        for (int i = 0; i < 200; i++)
        {
            view.ShowUpdateTips(line.Text(i * 0.99f, 99, GameRandom.Source.Next(1, 99)));
            // The target starts at 0.1 and grows by 0.005 per pass; the bar follows in its own
            // timed steps.
            view.SetProcess(i * 0.005f + 0.1f);
            yield return null;
        }
        label.text = "开始测试错误提示";
        yield return Wait.Seconds(2);

        view.ShowErrTips("请求配置文件失败，请检查网络");
        yield return Wait.Seconds(2);

        label.text = "测试完毕";
        yield return Wait.Seconds(2);

        view.Destroy();
        EngineObject.Destroy(panel.GameObject);
    }
}
