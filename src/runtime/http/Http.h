// Asks servers, and reads files by their address. Answers come at the beginning of later frames.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "runtime/core/DateTime.h"
#include "runtime/core/Scenes.h"
#include "runtime/picture/Texture.h"

class HttpRequest {
public:
    enum class BodyKind { BYTES, TEXTURE, BUNDLE };
    using Fields = std::vector<std::pair<std::string, std::string>>;

    ~HttpRequest();
    HttpRequest(const HttpRequest&) = delete;
    HttpRequest& operator=(const HttpRequest&) = delete;

    void SetHeader(const std::string& name, const std::string& value);
    void SetBodyKind(BodyKind kind) { _bodyKind = kind; }
    void SetTimeLimit(float seconds) { _timeLimit = seconds; }
    void SetSizeLimit(size_t bytes) { _sizeLimit = bytes; }  // of the body, unpacked
    void Send();                                             // returns at once
    void Dispose();                                          // ends the transfer; nothing changes any more

    bool IsDone() const { return _isDone; }
    // None when all is well. No connection, a limit, a bad certificate, a status of 400 and above, an unknown
    // address, a missing file.
    const std::optional<std::string>& Error() const { return _error; }
    int Code() const { return _code; }
    const Fields& Headers() const { return _headers; }  // in order of arrival
    std::string Header(const std::string& name) const;  // the first, whatever the letter case; "" when missing
    // 0 to 1. Differs from the frame before in each frame that brought bytes.
    float Progress() const { return _progress; }
    const std::string& Bytes() const { return _body; }
    std::string_view Text() const;  // without a byte-order mark
    Texture* GetTexture();          // 8 x 8 pixels when the body is no picture
    std::shared_ptr<AssetBundle> Bundle();

private:
    friend class Http;
    friend class HttpTransfers;
    explicit HttpRequest(std::string address);
    void ReadFile(const std::string& path);
    void Finish(std::optional<std::string> error);

    std::string _address;
    std::optional<std::string> _post, _error;
    std::string _contentType;
    Fields _sentHeaders, _headers;
    BodyKind _bodyKind = BodyKind::BYTES;
    float _timeLimit = 0, _progress = 0;
    size_t _sizeLimit = 256u << 20;
    bool _isDone = false;
    int _code = 0;
    std::string _body;
    std::unique_ptr<Texture> _texture;
    struct Transfer;
    std::unique_ptr<Transfer> _transfer;
};

class Http {
public:
    static std::unique_ptr<HttpRequest> Get(const std::string& address);
    static std::unique_ptr<HttpRequest> PostForm(const std::string& address, const HttpRequest::Fields& fields);
    static std::unique_ptr<HttpRequest> Post(const std::string& address, std::string bytes,
                                             const std::string& contentType);

    // Forms: a blank as "+", what is not plain as "%" and two hexadecimal digits.
    static std::string Escape(std::string_view text);
    static std::string Unescape(std::string_view text);
    static std::optional<DateTime> ParseDate(const std::string& text);  // "Sun, 06 Nov 1994 08:49:37 GMT"
};
