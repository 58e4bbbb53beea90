package requests;

import com.facebook.react.modules.network.OkHttpClientFactory;
import com.facebook.react.modules.network.OkHttpClientProvider;
import java.io.IOException;
import okhttp3.MediaType;
import okhttp3.OkHttpClient;
import okhttp3.Request;
import okhttp3.RequestBody;
import okhttp3.Response;
import okhttp3.ResponseBody;
import okio.Buffer;
import okio.BufferedSink;
import okio.ForwardingSource;
import okio.Okio;

/** What the app asks of servers, without two habits that Android has with a cut connection. */
public final class SafeRequests implements OkHttpClientFactory {
  @Override
  public OkHttpClient createNewNetworkModuleClient() {
    // Given the app's context, the builder would add a cache: replies, entries and all, would lie on the disk.
    return OkHttpClientProvider.createClientBuilder()
        .addInterceptor(chain -> withReason(chain.proceed(sentOnce(chain.request()))))
        .addNetworkInterceptor(chain -> followed(chain.proceed(chain.request())))
        .build();
  }

  /**
   * Android sends a request again by itself when the connection is cut before the answer: an entry would be on the server
   * twice, and nobody would know. A body that can be written only once keeps it from that. The app then learns of the
   * failure, and looks for the entry before it sends it again.
   */
  private static Request sentOnce(Request request) {
    RequestBody body = request.body();
    if (body == null) return request;
    return request.newBuilder().method(request.method(), new OneShotBody(body)).build();
  }

  /** A server that has moved says where to, and has taken nothing: only there the body counts. */
  private static Response followed(Response response) {
    boolean isElsewhere = response.code() == 307 || response.code() == 308;
    if (isElsewhere && response.request().body() instanceof OneShotBody) {
      ((OneShotBody) response.request().body()).isWritten = false;
    }
    return response;
  }

  /**
   * Of an answer that is cut off between two of its pieces, Android gives no reason. React Native takes a failure without
   * one for a success, and what has arrived for the whole answer: a list of entries would be an empty one.
   */
  private static Response withReason(Response response) {
    ResponseBody body = response.body();
    if (body == null) return response;
    ForwardingSource source =
        new ForwardingSource(body.source()) {
          @Override
          public long read(Buffer sink, long byteCount) throws IOException {
            try {
              return super.read(sink, byteCount);
            } catch (IOException failure) {
              throw failure.getMessage() == null ? new IOException("The answer was cut off", failure) : failure;
            }
          }
        };
    ResponseBody whole = ResponseBody.create(body.contentType(), body.contentLength(), Okio.buffer(source));
    return response.newBuilder().body(whole).build();
  }

  private static final class OneShotBody extends RequestBody {
    private final RequestBody body;
    private boolean isWritten;

    OneShotBody(RequestBody body) {
      this.body = body;
    }

    @Override
    public MediaType contentType() {
      return body.contentType();
    }

    @Override
    public long contentLength() throws IOException {
      return body.contentLength();
    }

    @Override
    public void writeTo(BufferedSink sink) throws IOException {
      isWritten = true;
      body.writeTo(sink);
    }

    @Override
    public boolean isOneShot() {
      return isWritten;
    }
  }
}
